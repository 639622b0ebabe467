// What edit models and pages tell a page through OnNotify, beside the kinds of the DTM.
#pragma once

#include <cstdint>

namespace PageNotification {

/// A comment on a kind describes its text; the other kinds have an empty text.
enum Kind : int32_t {
    Refresh = 0,
    Shown = 786,
    MethodEnded = 997,
    MethodEndedWithOk = 998,
    PollingAddressChosen = 1000,
    /// The number of the DTM's WritePassEnded.
    SettingsWritten = 1701,
    ControlReleased = 1709,
    ReloadActivityLog = 1713,
    ClearActivityLog = 1716,
    DeviceOnline = 1717,
    /// The id of the parameter that holds the interval.
    SamplingIntervalWritten = 1806,
    /// The trend page takes it as the request to pause.
    Left = 1807,
    ResumeSampling = 1808,
    /// The action id.
    ActionPressed = 1809,
    Refreshed = 2000,
    ShowDeviceStatus = 3001,
};

} // namespace PageNotification
