// What the state icon of a control shows.
#pragma once

#include <cstdint>

/// The highest state among a view's controls decides the state of the view.
enum class ControlState : int32_t {
    Normal = 0,
    Modified = 1,
    /// The value is read from the device periodically.
    Refreshing = 2,
    NotAvailable = 3,
    /// The control's validator or the DTM has refused the value.
    Error = 4,
};
