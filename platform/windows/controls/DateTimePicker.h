// A date field with a calendar.
#pragma once

#include "platform/threads/LocalTime.h"
#include "platform/windows/controls/ControlHandle.h"

#include <optional>

// WM_NOTIFY codes, with a plain NMHDR.
constexpr int DTN_DATETIMECHANGE = -759; ///< the user has picked a date or changed the text
constexpr int DTN_CLOSEUP = -753;        ///< the calendar has closed

/// The date as the field shows it, in the order of the user's country. Empty for one that does not exist.
std::u16string ShortDateText(const SYSTEMTIME& date);
/// Takes what may be typed into the field: a date in that order, or with the year first.
std::optional<SYSTEMTIME> ParseShortDate(std::u16string_view text);

/// Shows the short local date format, and no date at first. Keys and the focus are reported as for an edit.
class CDateTimePickerCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// The time of day is 0. Empty while the text is no date.
    std::optional<SYSTEMTIME> GetSystemTime() const;
    /// Notifies nobody. The field is empty without a date, and for one that does not exist.
    void SetSystemTime(const std::optional<SYSTEMTIME>& date) const;
};
