// Writing what a page shows into a file that the user chooses.
#pragma once

#include "platform/threads/Messages.h"
#include "ui/pages/PageContext.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

/// A cell with a comma, a quote or a line break is put in quotes; any other stays as it is.
std::u16string CsvCell(std::u16string_view text);
/// The cells with commas between them, and a line feed.
std::u16string CsvLine(std::initializer_list<std::u16string_view> cells);

/// Both are UTF-16LE. Only HTML begins with a byte-order mark, which a browser needs to read it.
enum class ExportFormat { Csv, Html };

/// Asks for a file, then calls `content` and writes the text. A failure leaves an existing file as it was,
/// and the user is told. True when the file was written.
///
/// Messages are dispatched while a dialog is open. When the owner is destroyed meanwhile, `content` is not
/// called; a caller that goes on afterwards must check that its window still exists.
bool ExportFile(const PageContext& context, HWND owner, ExportFormat format,
                const std::function<std::u16string()>& content);
