// Objects by the id or the name of their class, as the class store knows them.
#pragma once

#include "platform/com/ComPtr.h"

#include <string>
#include <string_view>

struct IClassFactory : IUnknown {
    static constexpr GUID iid = MakeGuid("00000001-0000-0000-C000-000000000046");

    /// With an outer object only IUnknown may be asked for.
    virtual HRESULT CreateInstance(IUnknown* outer, const GUID& id, void** object) = 0;
    /// Keeps the module in use without an object; the calls come in pairs.
    virtual HRESULT LockServer(bool lock) = 0;

protected:
    ~IClassFactory() = default;
};

/// Both fail, and leave their result unchanged, for a class that is not registered.
HRESULT ProgIDFromCLSID(const CLSID& id, std::u16string& progId);
HRESULT CLSIDFromProgID(std::u16string_view progId, CLSID& id);

/// Loads the class's module. The object belongs to the calling thread.
HRESULT CoCreateInstance(const CLSID& classId, IUnknown* outer, const GUID& id, void** object);

template <class Interface>
HRESULT CoCreateInstance(const CLSID& classId, ComPtr<Interface>& object) {
    void* created = nullptr;
    const HRESULT result = CoCreateInstance(classId, nullptr, Interface::iid, &created);
    object = ComPtr<Interface>::Attach(static_cast<Interface*>(created));
    return result;
}

/// Throws the COM error when there is no such object to be had.
template <class Interface>
ComPtr<Interface> CreateInstance(std::u16string_view progId) {
    CLSID classId;
    CheckError(CLSIDFromProgID(progId, classId));
    ComPtr<Interface> object;
    CheckError(CoCreateInstance(classId, object));
    return object;
}
