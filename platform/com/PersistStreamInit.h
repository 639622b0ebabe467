// The COM interface of an object that is saved to a stream and loaded from it.
#pragma once

#include "platform/com/Stream.h"

/// Either InitNew or Load comes first, once.
struct IPersistStreamInit : IUnknown {
    static constexpr GUID iid = MakeGuid("7FD52380-4E07-101B-AE2D-08002B2EC713");

    virtual HRESULT GetClassID(CLSID* classId) = 0;
    /// S_OK when there are changes to save, else S_FALSE.
    virtual HRESULT IsDirty() = 0;
    virtual HRESULT Load(IStream* stream) = 0;
    virtual HRESULT Save(IStream* stream, bool clearDirty) = 0;
    virtual HRESULT GetSizeMax(uint64_t* bytes) = 0;
    virtual HRESULT InitNew() = 0;

protected:
    ~IPersistStreamInit() = default;
};
