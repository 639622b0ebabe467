// The ids under which the pages are registered with the controller, and which the navigation entries name.
#pragma once

#include <cstdint>

namespace View {

enum Id : int32_t {
    // Both controls have these.
    DeviceOverview = 1,
    General = 3,
    MeasurementUnits = 4,
    ProcessParameters = 5,
    AnalogOutput = 6,
    OutputAlarm = 7,
    Hart = 8,
    DeviceInformation = 9,
    ConfigurationReport = 13,
    Reference = 14,
    ScratchPad = 16,
    ActivityLog = 22,

    // Only the online control has these.
    ProcessVariables = 2,
    DeviceStatus = 10,
    HartStatus = 11,
    LoopTest = 12,
    ScaledDacTrim = 15,
    ZeroTrim = 17,
    LowerSensorTrim = 18,
    UpperSensorTrim = 19,
    PVRerange = 20,
    SVRerange = 21,
    Trend = 23,
    Consistency = 99999,
};

} // namespace View
