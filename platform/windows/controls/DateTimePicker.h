// A date field with a calendar.
#pragma once

#include "platform/threads/LocalTime.h"
#include "platform/windows/controls/ControlHandle.h"

// WM_NOTIFY codes, with a plain NMHDR.
constexpr int DTN_DATETIMECHANGE = -759; ///< the user changed the date
constexpr int DTN_CLOSEUP = -753;        ///< the calendar has closed

/// Shows the short local date format, and today at first. Keys and the focus are reported as for an edit.
class CDateTimePickerCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// The time of day is 0.
    SYSTEMTIME GetSystemTime() const;
    /// Notifies nobody. False, and no change, for an impossible date.
    bool SetSystemTime(const SYSTEMTIME& date) const;
};
