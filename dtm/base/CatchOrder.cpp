/*
 * Turns whatever exception is being handled into a CaughtError, which holds the error to pass
 * upwards and the texts to log. The templates in the header call DescribeCaught from their catch
 * blocks, then throw, return or log the result. Both ways of logging end in WriteEntry.
 */
#include "dtm/base/CatchOrder.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/Logger.h"
#include "dtm/base/SourceLocation.h"
#include "platform/text/Utf.h"

namespace {
void WriteEntry(std::u16string_view text, std::u16string_view place, std::u16string_view message,
                std::u16string_view detail) {
    GetLogger().Log(LOG_LEVEL_ERROR, text, place, message, detail);
}
} // namespace

void CaughtError::Log(std::u16string_view text) const { WriteEntry(text, place, message, detail); }

void LogError(const CBaseException& error, std::u16string_view text) {
    WriteEntry(text, error.GetSource(), error.GetMessage(), error.GetDescription());
}

CaughtError DescribeCaught(const std::source_location& place) {
    const auto here = FormatSourceLocation(place);
    try {
        // Throws the current exception again to sort it by type. With no exception being handled,
        // this would end the program.
        throw;
    } catch (const CBaseException& error) {
        // Only the copy gets the new place; the log texts keep the trail as it arrived.
        CBaseException passedOn(error);
        passedOn.AddLocation(place);
        return {std::move(passedOn), error.GetSource(), error.GetMessage(), error.GetDescription()};
    } catch (const _com_error& error) {
        return {{error, place}, here, u"COM exception", FormatComErrorReport(error)};
    } catch (const std::u16string& text) {
        return {CBaseException::WithMessage(text, {}, place), here, text, {}};
    } catch (const std::exception& error) {
        return {{error, place}, here, u"Standard exception", FromUtf8(error.what())};
    } catch (const IBaseExceptionAdapter& adapter) {
        const auto code = CConversions::uint_to_string(adapter.GetErrorCode());
        // The log entry shows the adapter's own source and number, while the error passed upwards
        // starts its trail at `place`.
        return {{adapter, place},
                adapter.GetSource(),
                u"IBaseExceptionAdapter Exception, ErrorCode=" + code,
                adapter.GetDescription()};
    } catch (...) {
        return {CBaseException(ErrorCode::Unknown, {}, place), here, u"Unhandled Exception", {}};
    }
}
