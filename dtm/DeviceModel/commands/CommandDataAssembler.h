// Encodes the data bytes of a HART request.
#pragma once

#include "dtm/DeviceModel/commands/CommandData.h"

#include <span>
#include <vector>

/// Builds one request out of the values in the data set's main buffer. The caller holds the lock of the data
/// sets, so that the values of one request belong together.
class CCommandDataAssembler {
public:
    explicit CCommandDataAssembler(const IVirtualMemory& dataSet)
        : m_dataSet(dataSet) {}

    std::vector<uint8_t> AssembleRequest(std::span<const CTransactionItem> items);

private:
    void AppendValue(const CPrimitiveParameter& parameter);
    void AppendBits(const CPrimitiveParameter& parameter, BitField field);

    const IVirtualMemory& m_dataSet;
    std::vector<uint8_t> m_bytes;
    /// How many of the last bytes the next masked item may share.
    uint32_t m_sharedBytes = 0;
};
