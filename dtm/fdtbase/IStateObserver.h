// Somebody who reacts when the DTM changes its state.
#pragma once

#include "dtm/base/DTMState.h"

#include <string_view>

class IStateObserver {
public:
    virtual ~IStateObserver() = default;

    /// Runs without a lock, on a thread that changed the state; the DTM may have moved on since. The reason
    /// is empty, or the communication-error document of an aborted connection. An exception is logged.
    virtual void OnStateChanged(DTMState previous, DTMState current, std::u16string_view reason) = 0;
};
