// What the navigation tree shows for a view.
#pragma once

#include <cstdint>

/// An entry of the tree shows the highest state among its own view and the views below it. The order is not
/// that of ControlState. A description of view states may also name numbers beyond these.
enum class ViewState : int32_t {
    Normal = 0,
    NotAvailable = 1,
    Refreshing = 2,
    Modified = 3,
    Error = 4,
    // What a status page says of the device.
    DeviceGood = 5,
    DeviceWarning = 6,
    DeviceFailure = 7,
};

/// The higher one, except that a good status does not hide another one that is not known.
constexpr ViewState WorseOf(ViewState a, ViewState b) {
    const ViewState higher = a < b ? b : a;
    const ViewState lower = a < b ? a : b;
    return higher == ViewState::DeviceGood && lower == ViewState::NotAvailable ? lower : higher;
}
