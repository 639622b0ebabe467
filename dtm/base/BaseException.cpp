/*
 * Brings error codes, COM errors, standard exceptions and adapters into one form: a code or
 * message, a description and a trail of source locations. The trail grows at the front as the
 * error passes upwards. The message is looked up only when somebody asks for it, so Format and
 * ReportError use the language that is current at that moment.
 */
#include "dtm/base/BaseException.h"

#include "dtm/base/ErrorTexts.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/StringUtilities.h"
#include "platform/com/Classes.h"
#include "platform/com/ErrorInfo.h"
#include "platform/text/Utf.h"

#include <utility>

CBaseException::CBaseException(ErrorCode code, std::u16string description, const Place& place)
    : m_source(FormatSourceLocation(place))
    , m_description(std::move(description))
    , m_code(code)
    , m_set(true) {}

CBaseException CBaseException::WithMessage(std::u16string message, std::u16string description,
                                           const Place& place) {
    // NotSpecified makes GetMessage return m_message instead of looking up a text for the code.
    CBaseException error(ErrorCode::NotSpecified, std::move(description), place);
    error.m_message = std::move(message);
    return error;
}

CBaseException::CBaseException(const _com_error& error, const Place& place)
    : CBaseException(ErrorCode::ComException, FormatComErrorReport(error), place) {}

CBaseException::CBaseException(const std::exception& error, const Place& place)
    : CBaseException(ErrorCode::StandardException, FromUtf8(error.what()), place) {}

CBaseException::CBaseException(const IBaseExceptionAdapter& adapter, const Place& place)
    : m_description(adapter.GetDescription())
    , m_code(static_cast<ErrorCode>(adapter.GetErrorCode()))
    , m_set(true) {
    // The trail is still empty here, so it begins with this place; the adapter's own source is not
    // taken over.
    AddLocation(place);
}

std::u16string CBaseException::GetMessage() const {
    if (m_code == ErrorCode::NotSpecified)
        return m_message;
    const CLanguageSupport& language = GetLanguageSupport();
    auto text = language.FindText(language.GetErrorTextKey(static_cast<uint16_t>(m_code)));
    // A code without a text in the current language falls back to the built-in one.
    return text ? *std::move(text) : std::u16string(DefaultErrorText(m_code));
}

void CBaseException::Throw(const Place& place) {
    AddLocation(place);
    // The copy is thrown as a CBaseException, whatever class the object has, so handlers need to
    // know only this type.
    throw CBaseException(*this);
}

void CBaseException::AddLocation(const Place& place) {
    // The newest place comes first: an error thrown at A and passed on by B has the trail "B",
    // line break, "A".
    m_source = FormatSourceLocation(place) + u'\n' + m_source;
}

std::u16string CBaseException::Format(std::u16string_view pattern) const {
    auto text = CStringUtilities::Replace(pattern, u"%m", GetMessage());
    text = CStringUtilities::Replace(text, u"%d", m_description);
    return CStringUtilities::Replace(text, u"%s", m_source);
}

HRESULT CBaseException::ReportError(const CLSID& classId, const IID& interfaceId) const {
    std::u16string progId;
    ProgIDFromCLSID(classId, progId);
    // The caller gets the same HRESULT that is stored in the error information. Description and
    // trail are not part of either.
    const HRESULT result = HresultFromErrorCode(static_cast<uint16_t>(m_code));
    SetErrorInfo(
        std::make_shared<ErrorInfo>(ErrorInfo{result, interfaceId, std::move(progId), GetMessage()}));
    return result;
}

std::u16string FormatComErrorReport(const _com_error& error) {
    return u"Report:\nDescription: " + error.Description() + u"\nError Message: " + error.ErrorMessage() +
           u"\nSource: " + error.Source() + u"\n";
}
