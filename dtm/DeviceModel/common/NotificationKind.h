// What the device model tells the user interfaces, by the numbers that they know.
#pragma once

#include <cstdint>

enum NotificationKind : int32_t {
    /// A `DTMInfo` element.
    DTMInfoChanged = 1,
    /// A parameter's id: a differing value came in, or a reply that should have brought one did not.
    ParameterReceived = 100,
    /// A parameter's id: its updaters ran after an edit.
    UpdatersRan = 120,
    /// Of a consistency run, in percent.
    ConsistencyProgress = 140,
    ConsistencyRunStarted = 141,
    /// "success", "canceled" or "error".
    ConsistencyRunEnded = 142,
    /// The communication-status byte of a failed exchange.
    CommunicationStatusReceived = 550,
    /// A `ResponseCodeInfo` element.
    ResponseCodeReceived = 551,
    /// Without a text.
    ParameterReadFailed = 2555,
};
