// Decodes the data bytes of a HART reply.
#pragma once

#include "dtm/DeviceModel/commands/CommandData.h"
#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include <span>
#include <string_view>

class ICommunicationOptimizer;

/// Stores the data bytes of one reply into the parameters of the data set. The caller holds the lock of the
/// data sets. A parameter whose bytes are missing becomes unavailable and keeps its value.
class CCommandDataDisassembler {
public:
    /// The optimizer, if there is one, learns which parameters the reply brought.
    CCommandDataDisassembler(IVirtualMemory& dataSet, ICommunicationOptimizer* optimizer)
        : m_dataSet(dataSet)
        , m_optimizer(optimizer) {}

    /// Each constant item is overwritten with the byte that the device sent in its place. Throws, changing
    /// nothing, if the text is not hexadecimal or the data set lacks a parameter. Throws std::runtime_error
    /// at a constant whose byte is missing; the items before it have then been stored.
    void DisassembleResponse(std::span<CTransactionItem> items, std::u16string_view reply);

private:
    void StoreItem(const CTransactionItem& item);
    void StoreValue(CPrimitiveParameter& parameter, uint32_t replyWidth);
    void StoreBits(CPrimitiveParameter& parameter, BitField field);
    void Store(CPrimitiveParameter& parameter, std::span<const uint8_t> bytes);
    /// Consumes the next bytes of the reply; empty when too few are left.
    std::span<uint8_t> Take(uint32_t count);

    IVirtualMemory& m_dataSet;
    ICommunicationOptimizer* m_optimizer;
    CBinaryBuffer m_reply;
    uint32_t m_position = 0;
    /// The bytes that the next masked item may share, and their expected number.
    std::span<const uint8_t> m_shared;
    uint32_t m_sharedWidth = 0;
};
