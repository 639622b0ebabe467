// What all FDT methods of the DTM have in common.
#pragma once

#include "dtm/fdtbase/DTMLog.h"
#include "platform/com/Bstr.h"

#include <functional>
#include <string>

/// One call of an FDT method: logs its entry, checks the out-pointer, runs the work and turns the outcome
/// into the method's answer. No exception gets past it; each is logged. The work begins with its state check.
///
///     return CFdtMethod(*this).AnswerBool(result, [&] { …; return true; });
class CFdtMethod {
public:
    using Place = std::source_location;

    /// The text is added to the log entry.
    explicit CFdtMethod(const IDTMBaseCallback& dtm, std::u16string_view entryText = {},
                        const Place& place = Place::current());

    /// Always S_OK.
    HRESULT Run(const std::function<void()>& work) const;
    /// S_OK or E_FAIL.
    HRESULT AnswerHresult(const std::function<void()>& work) const;
    /// S_OK; the result is false after a failure.
    HRESULT AnswerBool(VARIANT_BOOL* result, const std::function<bool()>& work) const;
    /// S_OK; the result is the text as the work left it, also after a failure.
    HRESULT AnswerText(BSTR* result, const std::function<void(std::u16string& text)>& work) const;

private:
    CDTMLog m_log;
    Place m_place;
};

/// A text for an out-parameter; null when it is empty.
inline BSTR AllocateResult(std::u16string_view text) { return text.empty() ? nullptr : SysAllocString(text); }
