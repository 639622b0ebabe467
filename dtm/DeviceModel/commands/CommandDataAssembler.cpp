#include "dtm/DeviceModel/commands/CommandDataAssembler.h"

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"

#include <cmath>

std::vector<uint8_t> CCommandDataAssembler::AssembleRequest(std::span<const CTransactionItem> items) {
    for (const CTransactionItem& item : items) {
        if (item.GetMask() != 0) {
            AppendBits(FindItemParameter(item, m_dataSet), {item.GetMask()});
            continue;
        }
        m_sharedBytes = 0;
        if (item.GetKind() == CTransactionItem::Kind::Constant)
            m_bytes.push_back(item.GetConstant());
        else
            AppendValue(FindItemParameter(item, m_dataSet));
    }
    return std::move(m_bytes);
}

void CCommandDataAssembler::AppendValue(const CPrimitiveParameter& parameter) {
    const std::span raw(parameter.GetRawData(), parameter.GetRawSize());
    // A device may have no number for what it does not use, and refuse to take that back.
    if (parameter.GetValueType() == ValueType::Float && !parameter.IsVisible() &&
        std::isnan(parameter.GetValueWrapper().GetFloat())) {
        m_bytes.insert(m_bytes.end(), raw.size(), 0);
        return;
    }
    if (IsBigEndianOnWire(parameter.GetValueType()))
        m_bytes.insert(m_bytes.end(), raw.rbegin(), raw.rend());
    else
        m_bytes.insert(m_bytes.end(), raw.begin(), raw.end());
}

void CCommandDataAssembler::AppendBits(const CPrimitiveParameter& parameter, BitField field) {
    if (field.Width() > m_sharedBytes) {
        m_sharedBytes = field.Width();
        m_bytes.resize(m_bytes.size() + m_sharedBytes);
    }
    uint32_t bits = field.ToWire(parameter.GetValueWrapper().GetRawNumber());
    for (auto byte = m_bytes.rbegin(); bits != 0; ++byte, bits >>= 8)
        *byte |= static_cast<uint8_t>(bits);
}
