// Executing HART commands by number.
#pragma once

#include "dtm/communication/HART/HartStatus.h"

#include <cstdint>
#include <string>

class CCommandIdentifier;

/// Works on the current data set. One thread at a time.
class IHARTCommunication {
public:
    virtual ~IHARTCommunication() = default;

    /// Sends the command, again while the device is busy, stores the reply and reports what the device
    /// answered. Only a failure to get an answer throws; it has then been reported.
    virtual HartStatus ExecuteCommand(const CCommandIdentifier& identifier) = 0;
    /// The status of the last command that was answered, whether executed by number or for a parameter.
    virtual HartStatus GetLastStatus() const = 0;
    /// Leaves out the report of response codes until it is switched on again.
    virtual void SuppressResponseCodeAnalysis(bool suppress) = 0;
    /// One exchange and nothing after it: no repetition, no report of the answer. Gives the reply's data
    /// bytes as hexadecimal text.
    virtual std::u16string ExecuteRawCommand(const CCommandIdentifier& identifier, HartStatus& status) = 0;
};
