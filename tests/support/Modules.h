// Where the build puts the modules.
#pragma once

#include "platform/files/Files.h"

#include <string>

/// The file of that name in the folder of the modules, which lies beside that of the test programs.
inline std::u16string ModulePath(std::u16string_view file = {}) {
    static const char inThisProgram = 0;
    return FolderOfModule(&inThisProgram) + u"..\\modules\\" + std::u16string(file);
}
