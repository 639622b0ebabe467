/*
 * Shows a date in a picker and reports what the user chooses. m_date holds the last accepted value
 * as text, while m_edited marks a choice in the picker that has not been dealt with yet. Control
 * data refreshes m_date; leaving the field, pressing Return or closing the calendar leads to
 * FinishEditing, which sends the choice, refuses it or puts m_date back.
 */
#include "ui/framework/controls/fields/FdtDatePickerControl.h"

#include "platform/com/Variant.h"
#include "platform/text/Format.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/DateTimePicker.h"
#include "platform/xml/Dom.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/events/GenericSetEvent.h"
#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <chrono>

namespace {
std::u16string ToText(const std::optional<SYSTEMTIME>& date) {
    return date ? FormatText(u"%04d-%02d-%02d", {date->wYear, date->wMonth, date->wDay}) : u"";
}

/// What follows the day is ignored. Empty also for a date that does not exist, as in a transmitter whose date
/// was never set.
std::optional<SYSTEMTIME> ParseDate(std::u16string_view text) {
    // Takes at most maxDigits digits off the front of the text and fails without any. Leading
    // zeros are optional: "2024-3-5T10:00" gives 2024, 3 and 5, and the rest is left over.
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
    // The limit matters for a text of blanks only, where the search finds nothing and returns
    // npos.
    text.remove_prefix(std::min(text.find_first_not_of(u" \t"), text.size()));
    SYSTEMTIME date;
    // The order is the format, since each step consumes its part of the text and the first failure
    // stops the rest. The calendar check refuses 2023-02-29 and 0000-00-00.
    if (takeNumber(4, date.wYear) && takeDash() && takeNumber(2, date.wMonth) && takeDash() &&
        takeNumber(2, date.wDay) && (std::chrono::year(date.wYear) / date.wMonth / date.wDay).ok())
        return date;
    return std::nullopt;
}
} // namespace

CFdtDatePickerControl::CFdtDatePickerControl(int32_t controlId, IApplicationView* view,
                                             IUIController* controller, IconTooltip iconTooltip)
    : CFieldControl(controlId, view, controller, iconTooltip, {.control = {150, 24}}) {}

void CFdtDatePickerControl::CreateControl() {
    // A control attached to dialog items already has its windows.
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
    if (const auto value = controlData.getAttribute(u"value")) {
        // Parsing and formatting again gives one spelling: "2024-3-5" is kept as "2024-03-05", and
        // a text that is no date as an empty one.
        m_date = ToText(ParseDate(*value));
        // A choice in progress stays visible while the picker has the focus. m_date has the new
        // value all the same, so giving up the choice shows the current one.
        if (!m_edited || GetFocus() != Handle())
            ShowDate();
    }
    ReadSemanticError(controlData);
    ReadEnabled(controlData);
    ReadTooltip(controlData, Handle());
    ReadLabel(controlData);
    ReadModified(controlData);
}

void CFdtDatePickerControl::ShowDate() {
    m_edited = false;
    CDateTimePickerCtrl(Handle()).SetSystemTime(ParseDate(m_date));
}

bool CFdtDatePickerControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam,
                                                 LRESULT& /*result*/) {
    // The picker notifies its parent; OCM_NOTIFY is that notification reflected back to the
    // control.
    if (message == OCM_NOTIFY) {
        const int code = ParameterAs<NMHDR>(lParam).code;
        if (code == DTN_DATETIMECHANGE)
            m_edited = true;
        else if (code == DTN_CLOSEUP)
            FinishEditing();
        return true;
    }
    // Returns false below, so the picker still does its own work for these messages.
    if (message == WM_KILLFOCUS || (message == WM_KEYUP && wParam == VK_RETURN))
        FinishEditing();
    return false;
}

void CFdtDatePickerControl::FinishEditing() {
    // While events are blocked m_edited stays set, so a later call can still finish the choice.
    if (!m_edited || AreEventsBlocked())
        return;
    // Read before any ShowDate, which replaces the text that a refusal has to report.
    const std::u16string typed = GetWindowText(Handle());
    const std::u16string date = GetDateText();
    // A field can be locked while its calendar is open.
    if (typed.empty() || !IsWindowEnabled(Handle()))
        return ShowDate();
    // The picker shows a text but has no date. The old value returns, and the event carries the
    // refused text.
    if (date.empty()) {
        ShowDate();
        CGenericSetEvent refused(GetEventSource(), typed, Input::Invalid);
        if (CanSend())
            refused.SetError(
                GetController()->GetTextProvider()->GetText(u"DATEPARAMETER_INVALID_DATE_FORMAT"));
        return Send(refused);
    }
    // Cleared before validating and sending, so that a loss of focus caused by either does not
    // send the date twice.
    m_edited = false;
    // A date that fails validation stays in the picker with its state icon but is not sent, and
    // m_date keeps the old value. The next value in control data replaces it.
    if (!Validate())
        return UpdateStateIcon();
    m_date = date;
    CGenericSetEvent event(GetEventSource(), date, Input::Valid);
    Send(event);
}
