// The exception class of the DTM.
#pragma once

#include "dtm/base/ErrorCode.h"
#include "dtm/base/IBaseExceptionAdapter.h"
#include "platform/com/ComError.h"
#include "platform/com/Guid.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

/// Every failure inside the DTM that has an error code is thrown as this. While it passes up through the
/// services, each adds its source location to the front of the trail. GetErrorCode tells the catcher what can
/// be done about it.
class CBaseException {
public:
    using Place = std::source_location;

    /// Not an error: IsSet is false. See KeepError.
    CBaseException() = default;
    explicit CBaseException(ErrorCode code, std::u16string description = {},
                            const Place& place = Place::current());
    /// An error that has a message in place of a code.
    static CBaseException WithMessage(std::u16string message, std::u16string description = {},
                                      const Place& place = Place::current());
    CBaseException(const _com_error& error, const Place& place);
    CBaseException(const std::exception& error, const Place& place);
    CBaseException(const IBaseExceptionAdapter& adapter, const Place& place);

    CBaseException(const CBaseException&) = default;
    CBaseException(CBaseException&&) = default;
    CBaseException& operator=(const CBaseException&) = default;
    CBaseException& operator=(CBaseException&&) = default;
    virtual ~CBaseException() = default;

    /// The text of the code in the current language, else in English; without a code, the error's own
    /// message.
    virtual std::u16string GetMessage() const;
    /// Puts the place in front of the trail and throws a copy.
    [[noreturn]] virtual void Throw(const Place& place = Place::current());

    void AddLocation(const Place& place);
    void AppendDescription(std::u16string_view text) { m_description += text; }
    const std::u16string& GetSource() const { return m_source; }
    const std::u16string& GetDescription() const { return m_description; }
    ErrorCode GetErrorCode() const { return m_code; }
    bool IsSet() const { return m_set; }

    /// The pattern with its first "%m" replaced by the message, then "%d" by the description, then "%s" by
    /// the trail.
    std::u16string Format(std::u16string_view pattern) const;

    /// Sets the thread's COM error information from this error and returns the matching HRESULT.
    HRESULT ReportError(const CLSID& classId, const IID& interfaceId) const;

private:
    std::u16string m_source;
    std::u16string m_description;
    std::u16string m_message;
    ErrorCode m_code = ErrorCode::NotSpecified;
    bool m_set = false;
};

/// Describes a COM error in several lines.
std::u16string FormatComErrorReport(const _com_error& error);
