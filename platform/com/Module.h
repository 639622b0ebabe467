// A library that serves classes: its table of classes and its four entry points.
//
//     const ComClass classes[] = {{.id = MakeGuid("…"), .progId = u"Library.Thing", .description = u"Thing
//     Class",
//                                  .factory = ClassFactory<CThing>::Create}};
//     const ComModule module{.name = u"Library", .classes = classes};
//     EXPORT_COM_MODULE(module)
//
// add_module of cmake/Modules.cmake builds it.
#pragma once

#include "platform/com/ClassFactory.h"
#include "platform/com/Registry.h"

#include <span>
#include <string_view>

struct ComClass {
    CLSID id;
    /// Without a version: ".1" is registered too. Empty for a class that is created by its id only.
    std::u16string_view progId = {};
    std::u16string_view description = {};
    ComPtr<IClassFactory> (*factory)();
    /// Their keys are relative to that of the class; "%MODULE%" in a text becomes the module's path.
    std::span<const RegistryValue> furtherValues = {};
};

/// A constant of its module: its address tells the module's file.
struct ComModule {
    std::u16string_view name;
    GUID appId = {};
    GUID typeLibrary = {};
    std::span<const ComClass> classes;

    HRESULT GetClassObject(const CLSID& classId, const GUID& id, void** factory) const;
    /// Replaces whatever the class store holds of the module's classes.
    HRESULT RegisterServer() const;
    HRESULT UnregisterServer() const;
};

#define EXPORT_COM_MODULE(module)                                                                            \
    extern "C" HRESULT DllCanUnloadNow() { return ModuleLock::IsLocked() ? S_FALSE : S_OK; }                 \
    extern "C" HRESULT DllGetClassObject(const CLSID& classId, const GUID& id, void** factory) {             \
        return (module).GetClassObject(classId, id, factory);                                                \
    }                                                                                                        \
    extern "C" HRESULT DllRegisterServer() { return (module).RegisterServer(); }                             \
    extern "C" HRESULT DllUnregisterServer() { return (module).UnregisterServer(); }
