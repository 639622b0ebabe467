// The values with which a user has confirmed a HART command.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include <optional>
#include <string>
#include <vector>

class CCommandIdentifier;
class CCommunicationService;
class IVirtualMemory;

/// Until the worker gets to a command, a read, a consistency run, an upload or the next step of a wizard may
/// replace the values in the data set. The request is therefore built from this copy. The copy never enters
/// the data set, so a value that the device refuses or does not get cannot reach the configuration. Each
/// operation locks the data sets.
class CConfirmedValues {
public:
    /// The applied values as they are now; none of them counts as entered by the user.
    static CConfirmedValues AsApplied(const IVirtualMemory& dataSet);
    /// The values with their edits, which count as entered by the user.
    static CConfirmedValues AsEdited(const IVirtualMemory& dataSet);

    /// The request in hex. Nothing when the device has changed one of its values that the user did not enter:
    /// the entries were meant for the old unit or range. The data set is the service's current one.
    std::optional<std::u16string> AssembleRequest(const CCommandIdentifier& command,
                                                  CCommunicationService& communication,
                                                  IVirtualMemory& dataSet) const;

private:
    CBinaryBuffer m_values;
    std::vector<int32_t> m_entered;
};
