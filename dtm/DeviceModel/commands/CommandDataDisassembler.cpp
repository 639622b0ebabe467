#include "dtm/DeviceModel/commands/CommandDataDisassembler.h"

#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"

#include <algorithm>

namespace {
/// A reply has the unit ahead of the values.
void KeepUnit(CPrimitiveParameter& parameter) {
    const auto* unit = dynamic_cast<const CEnumParameter*>(parameter.GetUnitParameter());
    if (!unit)
        return;
    CPrimitiveParameter::ReceivedUnit received = parameter.GetReceivedUnit();
    received.rawValue = parameter.GetValueWrapper().GetRawNumber();
    const uint32_t code = unit->GetValueWrapper().GetRawNumber();
    // The unit's list may be that of an output mode which the user has chosen and not applied.
    if (unit->IsDefinedValue(code) || code != received.code) {
        received.code = code;
        received.textKey = unit->GetEnumText(code);
    }
    parameter.SetReceivedUnit(received);
}
} // namespace

void CCommandDataDisassembler::DisassembleResponse(std::span<CTransactionItem> items,
                                                   std::u16string_view reply) {
    RequireParameters(items, m_dataSet);
    m_reply.SetFromHexString(reply);

    for (CTransactionItem& item : items) {
        if (item.GetMask() == 0)
            m_sharedWidth = 0;
        if (item.GetKind() == CTransactionItem::Kind::Constant)
            item.SetConstant(m_reply.ReadUInt8(m_position++));
        else
            StoreItem(item);
    }
}

void CCommandDataDisassembler::StoreItem(const CTransactionItem& item) {
    CPrimitiveParameter& parameter = FindItemParameter(item, m_dataSet);
    if (item.GetMask() == 0)
        StoreValue(parameter, item.GetReplyWidth());
    else
        StoreBits(parameter, {item.GetMask()});
    if (m_optimizer)
        m_optimizer->Erase(parameter.GetParameterId());
}

void CCommandDataDisassembler::StoreValue(CPrimitiveParameter& parameter, uint32_t replyWidth) {
    const std::span<uint8_t> bytes = Take(std::max(parameter.GetRawSize(), replyWidth));
    if (IsBigEndianOnWire(parameter.GetValueType()))
        std::ranges::reverse(bytes);
    Store(parameter, bytes);
}

void CCommandDataDisassembler::StoreBits(CPrimitiveParameter& parameter, BitField field) {
    if (field.Width() > m_sharedWidth) {
        m_sharedWidth = field.Width();
        m_shared = Take(m_sharedWidth);
    }
    uint32_t bits = 0;
    for (const uint8_t byte : m_shared)
        bits = bits << 8 | byte;

    std::vector<uint8_t> bytes(m_shared.empty() ? 0 : parameter.GetRawSize());
    uint32_t value = field.FromWire(bits);
    for (uint8_t& byte : bytes) {
        byte = static_cast<uint8_t>(value);
        value >>= 8;
    }
    Store(parameter, bytes);
}

void CCommandDataDisassembler::Store(CPrimitiveParameter& parameter, std::span<const uint8_t> bytes) {
    if (bytes.empty())
        return MarkUnavailable(parameter, m_dataSet);
    // Set first, so that updaters and user interfaces find the new value available.
    parameter.SetAvailable(true);
    m_dataSet.SetRawValue(parameter.GetParameterId(), bytes.data());
    if (!parameter.IsWritable() && m_dataSet.IsOnlineDataSet())
        KeepUnit(parameter);
}

std::span<uint8_t> CCommandDataDisassembler::Take(uint32_t count) {
    const std::span<uint8_t> reply = m_reply.Bytes();
    const uint32_t start = m_position;
    m_position += count;
    return m_position <= reply.size() ? reply.subspan(start, count) : std::span<uint8_t>();
}
