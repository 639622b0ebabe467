// What a window asks of the user's desktop: a file name, and opening an address.
#pragma once

#include "platform/threads/Messages.h"

#include <filesystem>
#include <optional>
#include <string_view>

struct SaveFileRequest {
    /// A description with its patterns in parentheses, such as "Text files (*.txt)" or "csv(*.csv;)".
    std::u16string_view filter;
    /// Without the dot; appended to a name that has no extension.
    std::u16string_view defaultExtension;
};

/// Asks for a file in an existing folder, and asks again before an existing file is chosen. Nothing when the
/// user cancels or the owner is destroyed meanwhile.
///
/// Messages and timers are dispatched while the dialog is open: afterwards the caller must check that its
/// window still exists.
std::optional<std::filesystem::path> GetSaveFileName(HWND owner, const SaveFileRequest& request);

/// Hands a web or mail address to the desktop, as one argument and never through a shell.
bool OpenAddress(std::u16string_view address);
