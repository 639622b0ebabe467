// One HART exchange at a time, from whatever thread.
#pragma once

#include "dtm/communication/HART/HartStatus.h"

#include <string>
#include <string_view>

/// Whoever exchanges owns the access first and gives it back before working on the reply. Without a
/// communication provider every operation throws ErrorCode::NotInitialized.
class IHartAccessSynchron {
public:
    virtual ~IHartAccessSynchron() = default;

    /// False when it could not be had in time.
    virtual bool ObtainOwnership(uint32_t milliseconds) = 0;
    /// Without effect on a thread that does not own it.
    virtual void ReleaseOwnership() = 0;

    virtual bool IsConnected() const = 0;
    /// Connects again as before. Errors: NoConnection, NoResponse.
    virtual void Reconnect() = 0;

    /// Sends one command; request and reply are hexadecimal texts of the data bytes, without the status
    /// bytes. Error: NoResponse when no valid response arrives.
    virtual std::u16string DataExchange(uint8_t command, std::u16string_view request, HartStatus& status) = 0;
};
