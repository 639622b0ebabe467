// Executing HART commands by number.
#pragma once

#include "dtm/communication/HART/HartStatus.h"

#include <string>

class CCommandIdentifier;

/// Works on the current data set. One thread at a time.
class IHARTCommunication {
public:
    virtual ~IHARTCommunication() = default;

    /// Sends the command, retries while the device is busy, stores the reply and reports the response code.
    /// Throws only when no usable reply arrives, after reporting that.
    virtual HartStatus ExecuteCommand(const CCommandIdentifier& identifier) = 0;
    /// The status of the last command that was answered, whether executed by number or for a parameter.
    virtual HartStatus GetLastStatus() const = 0;
    /// While set, response codes are not reported.
    virtual void SuppressResponseCodeAnalysis(bool suppress) = 0;
    /// A single exchange, without retries and without reporting the response code. Returns the reply's data
    /// bytes as hexadecimal text.
    virtual std::u16string ExecuteRawCommand(const CCommandIdentifier& identifier, HartStatus& status) = 0;
    /// What is told once for each connection may be told again.
    virtual void BeginConnection() = 0;
};
