/*
 * Finds classes through the registry and creates their objects. Names and ids are translated by
 * the values below HKEY_CLASSES_ROOT. To create an object, the registered module is loaded, its
 * DllGetClassObject is asked for a class factory, and the factory makes the object.
 */
#include "platform/com/Classes.h"

#include "platform/com/Library.h"
#include "platform/com/Registry.h"

namespace {
std::optional<std::u16string> ClassValue(const CLSID& id, const std::u16string& subkey) {
    return RegQueryValue(HKEY_CLASSES_ROOT, u"CLSID\\" + StringFromCLSID(id) + u'\\' + subkey);
}
} // namespace

HRESULT ProgIDFromCLSID(const CLSID& id, std::u16string& progId) {
    const auto name = ClassValue(id, u"ProgID");
    if (!name)
        return REGDB_E_CLASSNOTREG;
    progId = *name;
    return S_OK;
}

HRESULT CLSIDFromProgID(std::u16string_view progId, CLSID& id) {
    const auto text = RegQueryValue(HKEY_CLASSES_ROOT, std::u16string(progId) + u"\\CLSID");
    // A missing value and a text that is not a GUID end alike, before the caller's id is touched.
    const auto parsed = text ? ParseGuid(std::u16string_view(*text)) : std::nullopt;
    if (!parsed)
        return CO_E_CLASSSTRING;
    id = *parsed;
    return S_OK;
}

HRESULT CoCreateInstance(const CLSID& classId, IUnknown* outer, const GUID& id, void** object) {
    if (!object)
        return E_POINTER;
    *object = nullptr;
    const auto path = ClassValue(classId, u"InprocServer32");
    if (!path)
        return REGDB_E_CLASSNOTREG;
    const HMODULE module = LoadLibrary(*path);
    if (!module)
        return CO_E_DLLNOTFOUND;
    using GetClassObject = HRESULT (*)(const CLSID&, const GUID&, void**);
    const auto getClassObject = reinterpret_cast<GetClassObject>(GetProcAddress(module, "DllGetClassObject"));
    if (!getClassObject)
        return CO_E_ERRORINDLL;
    void* factory = nullptr;
    if (const HRESULT result = getClassObject(classId, IClassFactory::iid, &factory); FAILED(result))
        return result;
    // Attach takes over the reference that DllGetClassObject returned, so the factory is released
    // at the end of this statement, after CreateInstance has run.
    return ComPtr<IClassFactory>::Attach(static_cast<IClassFactory*>(factory))
        ->CreateInstance(outer, id, object);
}
