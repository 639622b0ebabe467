/*
 * Joins two path parts, adding the separator only where the first lacks it, and finds the
 * library's own folder.
 */
#include "dtm/base/Paths.h"

#include "platform/files/Files.h"

namespace {
std::u16string Join(std::u16string_view first, char16_t separator, std::u16string_view second) {
    std::u16string path(first);
    if (!path.ends_with(separator))
        path += separator;
    return path.append(second);
}
} // namespace

std::u16string CombinePath(std::u16string_view folder, std::u16string_view file) {
    return Join(folder.empty() ? u"." : folder, u'\\', file);
}

std::u16string CombineUrlPath(std::u16string_view first, std::u16string_view second) {
    return Join(first, u'/', second);
}

std::u16string GetModuleDirectory() {
    // Only its address matters: it lies in this library's image and so identifies the module.
    static const char inThisModule = 0;
    return FolderOfModule(&inThisModule);
}
