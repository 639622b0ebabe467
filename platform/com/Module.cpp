#include "platform/com/Module.h"

#include "platform/files/Files.h"

#include <algorithm>
#include <vector>

namespace {

/// What a module has in the class store.
struct Registration {
    /// Those that are the module's alone, with all below them.
    std::vector<std::u16string> keys;
    std::vector<RegistryValue> values;

    void AddKey(const std::u16string& key, std::u16string_view text) {
        keys.push_back(key);
        Add(key, text);
    }
    void Add(const std::u16string& key, std::u16string_view text, std::u16string name = {}) {
        values.push_back({key, std::move(name), std::u16string(text)});
    }
};

void AddProgIds(Registration& registration, const ComClass& entry, const std::u16string& classKey) {
    const std::u16string progId(entry.progId);
    const std::u16string versioned = progId + u".1";
    for (const std::u16string& name : {versioned, progId}) {
        registration.AddKey(name, entry.description);
        registration.Add(name + u"\\CLSID", StringFromCLSID(entry.id));
    }
    registration.Add(progId + u"\\CurVer", versioned);
    registration.Add(classKey + u"\\ProgID", versioned);
    registration.Add(classKey + u"\\VersionIndependentProgID", progId);
}

void AddClass(Registration& registration, const ComModule& module, const ComClass& entry) {
    const std::u16string path = GetModuleFileName(&module);
    const std::u16string key = u"CLSID\\" + StringFromCLSID(entry.id);
    registration.AddKey(key, entry.description);
    registration.Add(key + u"\\Programmable", {});
    registration.Add(key + u"\\InprocServer32", path);
    registration.Add(key + u"\\InprocServer32", u"Apartment", u"ThreadingModel");
    if (!entry.progId.empty())
        AddProgIds(registration, entry, key);
    if (module.appId != GUID_NULL)
        registration.Add(key, StringFromCLSID(module.appId), u"AppID");
    if (module.typeLibrary != GUID_NULL)
        registration.Add(key + u"\\TypeLib", StringFromCLSID(module.typeLibrary));

    constexpr std::u16string_view placeholder = u"%MODULE%";
    for (RegistryValue value : entry.furtherValues) {
        if (const size_t at = value.text.find(placeholder); at != value.text.npos)
            value.text.replace(at, placeholder.size(), path);
        registration.Add(key + u'\\' + value.key, value.text, value.name);
    }
}

Registration RegistrationOf(const ComModule& module) {
    Registration registration;
    if (module.appId != GUID_NULL) {
        const std::u16string fileKey = u"AppID\\" + std::u16string(module.name) + u".DLL";
        registration.AddKey(u"AppID\\" + StringFromCLSID(module.appId), module.name);
        registration.AddKey(fileKey, {});
        registration.Add(fileKey, StringFromCLSID(module.appId), u"AppID");
    }
    for (const ComClass& entry : module.classes)
        AddClass(registration, module, entry);
    return registration;
}

} // namespace

HRESULT ComModule::GetClassObject(const CLSID& classId, const GUID& id, void** factory) const {
    if (!factory)
        return E_POINTER;
    *factory = nullptr;
    const auto entry = std::ranges::find(classes, classId, &ComClass::id);
    return entry == classes.end() ? CLASS_E_CLASSNOTAVAILABLE : entry->factory()->QueryInterface(id, factory);
}

HRESULT ComModule::RegisterServer() const {
    const Registration registration = RegistrationOf(*this);
    return RegUpdate(HKEY_CLASSES_ROOT, registration.keys, registration.values) ? S_OK : SELFREG_E_CLASS;
}

HRESULT ComModule::UnregisterServer() const {
    return RegUpdate(HKEY_CLASSES_ROOT, RegistrationOf(*this).keys, {}) ? S_OK : SELFREG_E_CLASS;
}
