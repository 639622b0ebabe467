// An object that its owner keeps in a storage, which is a set of named streams.
#pragma once

#include "platform/com/Stream.h"

#include <string_view>

struct IStorage : IUnknown {
    static constexpr GUID iid = MakeGuid("0000000B-0000-0000-C000-000000000046");

    /// An empty stream, in place of any that has the name.
    virtual HRESULT CreateStream(std::u16string_view name, IStream** stream) = 0;
    /// At its start.
    virtual HRESULT OpenStream(std::u16string_view name, IStream** stream) = 0;

protected:
    ~IStorage() = default;
};

/// Either InitNew or Load comes first, once.
struct IPersistStorage : IUnknown {
    static constexpr GUID iid = MakeGuid("0000010A-0000-0000-C000-000000000046");

    virtual HRESULT GetClassID(CLSID* classId) = 0;
    /// S_OK when there are changes to save, else S_FALSE.
    virtual HRESULT IsDirty() = 0;
    virtual HRESULT InitNew(IStorage* storage) = 0;
    virtual HRESULT Load(IStorage* storage) = 0;
    /// Saving a copy elsewhere leaves the object dirty.
    virtual HRESULT Save(IStorage* storage, bool sameAsLoad) = 0;

protected:
    ~IPersistStorage() = default;
};
