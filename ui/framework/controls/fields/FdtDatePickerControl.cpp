#include "ui/framework/controls/fields/FdtDatePickerControl.h"

#include "platform/com/Variant.h"
#include "platform/text/Format.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/DateTimePicker.h"
#include "platform/xml/Dom.h"
#include "ui/framework/events/GenericSetEvent.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <chrono>

namespace {
std::u16string ToText(const SYSTEMTIME& date) {
    return FormatText(u"%04d-%02d-%02d", {date.wYear, date.wMonth, date.wDay});
}

/// What follows the day is ignored.
std::optional<SYSTEMTIME> ParseDate(std::u16string_view text) {
    const auto takeNumber = [&](size_t maxDigits, WORD& number) {
        const auto digits = text.substr(0, std::min(maxDigits, text.find_first_not_of(u"0123456789")));
        number = static_cast<WORD>(CGlobalUtilities::ToULong(digits));
        text.remove_prefix(digits.size());
        return !digits.empty();
    };
    const auto takeDash = [&] {
        const bool found = text.starts_with(u'-');
        text.remove_prefix(found ? 1 : 0);
        return found;
    };
    text.remove_prefix(std::min(text.find_first_not_of(u" \t"), text.size()));
    SYSTEMTIME date;
    if (takeNumber(4, date.wYear) && takeDash() && takeNumber(2, date.wMonth) && takeDash() &&
        takeNumber(2, date.wDay))
        return date;
    return std::nullopt;
}

bool IsInCalendar(const SYSTEMTIME& date) {
    return (std::chrono::year(date.wYear) / date.wMonth / date.wDay).ok();
}

SYSTEMTIME TodayInUtc() {
    using namespace std::chrono;
    const year_month_day today(floor<days>(system_clock::now()));
    return {.wYear = static_cast<WORD>(static_cast<int>(today.year())),
            .wMonth = static_cast<WORD>(static_cast<unsigned>(today.month())),
            .wDay = static_cast<WORD>(static_cast<unsigned>(today.day()))};
}
} // namespace

CFdtDatePickerControl::CFdtDatePickerControl(int32_t controlId, IApplicationView* view,
                                             IUIController* controller, IconTooltip iconTooltip)
    : CFieldControl(controlId, view, controller, iconTooltip, {.control = {150, 24}}) {}

void CFdtDatePickerControl::CreateControl() {
    if (!IsAttached())
        CreateRow(LabelStyle::Plain, WindowClass::DateTimePicker, WS_BORDER);
}

void CFdtDatePickerControl::AttachToDialogItems(HWND label, HWND icon, HWND picker) {
    AttachRow(LabelStyle::Plain, label, icon, picker);
}

std::u16string CFdtDatePickerControl::GetDateText() const {
    return ToText(CDateTimePickerCtrl(Handle()).GetSystemTime());
}

Variant CFdtDatePickerControl::GetValueToValidate() const { return Variant(GetDateText()); }

void CFdtDatePickerControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadValidator(controlData);
    ReadAvailable(controlData);
    const auto value = controlData.getAttribute(u"value");
    if (!IsBeingEdited()) {
        if (value)
            ShowDate(*value);
        m_receivedDate = GetDateText();
        m_sentDate.clear();
        m_changed = false;
    } else if (const auto date = ParseDate(value.value_or(u"")); date && IsInCalendar(*date)) {
        m_receivedDate = ToText(*date);
    }
    ReadSemanticError(controlData);
    ReadEnabled(controlData);
    ReadTooltip(controlData, Handle());
    ReadLabel(controlData);
    ReadModified(controlData);
}

bool CFdtDatePickerControl::IsBeingEdited() const {
    return m_changed && GetDateText() != m_sentDate && GetFocus() == Handle();
}

void CFdtDatePickerControl::ShowDate(std::u16string_view text) {
    const SYSTEMTIME date = ParseDate(text).value_or(TodayInUtc());
    // Setting the same date again would throw away a half-typed year and turn an open calendar back.
    if (ToText(date) != GetDateText())
        CDateTimePickerCtrl(Handle()).SetSystemTime(date);
}

bool CFdtDatePickerControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam,
                                                 LRESULT& /*result*/) {
    if (message == OCM_NOTIFY) {
        const int code = ParameterAs<NMHDR>(lParam).code;
        // Once another date has been sent, going back to the received one is a change too.
        if (code == DTN_DATETIMECHANGE)
            m_changed = GetDateText() != m_receivedDate || !m_sentDate.empty();
        else if (code == DTN_CLOSEUP)
            FinishEditing();
        return true;
    }
    if (message == WM_KILLFOCUS || (message == WM_KEYUP && wParam == VK_RETURN))
        FinishEditing();
    return false;
}

void CFdtDatePickerControl::FinishEditing() {
    if (!m_changed || AreEventsBlocked())
        return;
    // The field was locked while its calendar was open.
    if (!IsWindowEnabled(Handle())) {
        m_changed = false;
        ShowDate(m_sentDate.empty() ? m_receivedDate : m_sentDate);
        return;
    }
    if (!Validate()) {
        UpdateStateIcon();
        return;
    }
    m_sentDate = GetDateText();
    CGenericSetEvent event(GetEventSource(), m_sentDate, Input::Valid);
    Send(event);
}
