#include "platform/com/Library.h"

#include "platform/files/Files.h"

#include <dlfcn.h>
#include <filesystem>

HMODULE LoadLibrary(std::u16string_view path) {
    std::filesystem::path file = NativePath(path);
    if (file.empty()) // dlopen would answer with the program itself
        return nullptr;
    if (file.extension() == ".dll")
        file.replace_extension(".so");
    return static_cast<HMODULE>(dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL));
}

void* GetProcAddress(HMODULE module, const char* name) { return module ? dlsym(module, name) : nullptr; }

HRESULT RegisterLibrary(std::u16string_view path) {
    const HMODULE module = LoadLibrary(path);
    if (!module)
        return CO_E_DLLNOTFOUND;
    const auto registerServer = reinterpret_cast<HRESULT (*)()>(GetProcAddress(module, "DllRegisterServer"));
    return registerServer ? registerServer() : CO_E_ERRORINDLL;
}
