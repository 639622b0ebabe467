/*
 * Turns the exception being handled into one line of debugger output with its file, line and
 * description.
 */
#include "ui/framework/utilities/Guard.h"

#include "platform/com/ComError.h"
#include "platform/files/DebugOutput.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <exception>

namespace {
// Rethrows the current exception to find its type; without one in flight, the bare throw would
// terminate the program.
std::u16string DescribeCaught() {
    try {
        throw;
    } catch (const _com_error& error) {
        return FormatText(
            u"COM error 0x%08X: %s",
            {error.Error(), error.Description().empty() ? error.ErrorMessage() : error.Description()});
    } catch (const std::exception& error) {
        return FromUtf8(error.what());
    } catch (...) {
        return u"Unknown exception";
    }
}
} // namespace

void LogCaught(const std::source_location& place) noexcept {
    try {
        OutputDebugString(
            FormatText(u"%s:%u: %s", {FromUtf8(place.file_name()), place.line(), DescribeCaught()}));
    } catch (...) {
        // Without memory for the line there is no way to tell anybody.
    }
}
