// Paths of the data files beside the DTM.
#pragma once

#include <string>
#include <string_view>

/// An empty folder is ".\".
std::u16string CombinePath(std::u16string_view folder, std::u16string_view file);
std::u16string CombineUrlPath(std::u16string_view first, std::u16string_view second);
/// The folder of the DTM's own library, absolute, ending in "\".
std::u16string GetModuleDirectory();
