/*
 * Loads a module by name and asks its exported DllGetResources for its table of pictures.
 */
#include "platform/windows/drawing/Resources.h"

#include "platform/com/Library.h"
#include "platform/files/Files.h"

HINSTANCE LoadResourceLibrary(std::u16string_view name, const void* addressInModule) {
    const std::u16string file = std::u16string(name) + u".dll";
    const std::u16string caller = GetModuleFileName(addressInModule);
    // The folder keeps its slash; without one in the path, npos + 1 is 0 and the bare file name is
    // left.
    HMODULE module = LoadLibrary(caller.substr(0, caller.rfind(u'/') + 1) + file);
    if (!module)
        module = LoadLibrary(file);
    const auto getResources = reinterpret_cast<HINSTANCE (*)()>(GetProcAddress(module, "DllGetResources"));
    return getResources ? getResources() : nullptr;
}
