// The values with which a user has confirmed a HART command.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include <vector>

class CCommandSelector;
class CHARTTransaction;
class IVirtualMemory;

/// A request is built from the data set when the worker gets to it. Until then a read, a consistency run, an
/// upload or the next step of a wizard may replace the values, and the command would send others than the
/// user saw. Each operation locks the data sets.
class CConfirmedValues {
public:
    /// The applied values as they are now; none of them counts as entered by the user.
    static CConfirmedValues AsApplied(const IVirtualMemory& dataSet);
    /// Applies the edits first, and remembers that the user has entered these.
    static CConfirmedValues ApplyingEdits(IVirtualMemory& dataSet);

    /// Stores again what the request carries of the user's entries and of the values that no command reads.
    /// False, and nothing is stored, when the device has changed another of its values: the entries were
    /// meant for the old unit or range.
    [[nodiscard]] bool Restore(const CHARTTransaction& transaction, const CCommandSelector& commands,
                               IVirtualMemory& dataSet) const;

private:
    CBinaryBuffer m_values;
    std::vector<int32_t> m_entered;
};
