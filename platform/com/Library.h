// Modules that are loaded while the program runs.
#pragma once

#include "platform/com/Types.h"

#include <string_view>

/// A module stays loaded until the process ends, so a handle needs no freeing.
using HMODULE = struct HMODULE__*;

/// A name that ends in ".dll" means this machine's ".so". Null when it cannot be loaded.
HMODULE LoadLibrary(std::u16string_view path);

/// Null when the module exports no such function.
void* GetProcAddress(HMODULE module, const char* name);

/// Loads the module and has it enter its classes into the class store.
HRESULT RegisterLibrary(std::u16string_view path);
