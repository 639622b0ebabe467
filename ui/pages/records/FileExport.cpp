#include "ui/pages/records/FileExport.h"

#include "platform/files/Files.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"
#include "platform/windows/Desktop.h"
#include "ui/framework/texts/ITextResource.h"
#include "ui/pages/DtmServices.h"

namespace {

constexpr SaveFileRequest CsvRequest{.filter = u"csv(*.csv;)", .defaultExtension = u"csv"};
constexpr SaveFileRequest HtmlRequest{.filter = u"Html Files(*.html;)", .defaultExtension = u"html"};
constexpr char16_t ByteOrderMark = 0xFEFF;

std::string ToUtf16LE(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(2 * text.size());
    for (const char16_t unit : text) {
        bytes += static_cast<char>(unit & 0xFF);
        bytes += static_cast<char>(unit >> 8);
    }
    return bytes;
}

} // namespace

std::u16string CsvCell(std::u16string_view text) {
    if (text.find_first_of(u",\"\r\n") == std::u16string_view::npos)
        return std::u16string(text);
    std::u16string quoted = u"\"";
    for (const char16_t character : text)
        quoted.append(character == u'"' ? 2 : 1, character);
    return quoted + u'"';
}

std::u16string CsvLine(std::initializer_list<std::u16string_view> cells) {
    std::u16string line;
    for (std::u16string_view separator; const std::u16string_view cell : cells)
        line.append(std::exchange(separator, u",")).append(CsvCell(cell));
    return line + u'\n';
}

bool ExportFile(const PageContext& context, HWND owner, ExportFormat format,
                const std::function<std::u16string()>& content) {
    const bool isHtml = format == ExportFormat::Html;
    const auto file = GetSaveFileName(owner, isHtml ? HtmlRequest : CsvRequest);
    if (!file)
        return false;
    const std::u16string path = FromUtf8(file->native());
    if (ReplaceFileContent(path, ToUtf16LE(isHtml ? ByteOrderMark + content() : content())))
        return true;
    TellUser(context.parameterAccess, MessageType::Stop, context.texts.GetText(u"EXPORT_FAILED_TITLE"),
             FormatText(context.texts.GetText(u"EXPORT_FAILED"), {path}));
    return false;
}
