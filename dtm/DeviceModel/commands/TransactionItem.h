// One field of a HART request or reply: a parameter, a constant byte or an indexed element.
#pragma once

#include "dtm/DeviceModel/parameters/IndexSpecification.h"

#include <cstdint>
#include <span>

class CTransactionItem {
public:
    enum class Kind : uint8_t { Parameter = 0, Constant = 1, IndexedElement = 2 };

    /// A parameter's whole value or, with a mask, a bit field in bytes that it shares with neighbouring
    /// items.
    static constexpr CTransactionItem Parameter(int32_t id, uint32_t mask = 0) {
        return {Kind::Parameter, id, mask};
    }
    static constexpr CTransactionItem Constant(uint8_t value) {
        CTransactionItem item{Kind::Constant, 0, 0};
        item.m_constant = value;
        return item;
    }
    /// The parameter that the path resolves to when the command runs. The path must have static lifetime.
    static constexpr CTransactionItem IndexedElement(int32_t id, std::span<const CIndexSpecification> path,
                                                     uint32_t mask = 0) {
        CTransactionItem item{Kind::IndexedElement, id, mask};
        item.m_path = path.data();
        item.m_pathLength = static_cast<uint8_t>(path.size());
        return item;
    }

    /// A copy that takes this many bytes in a reply, whatever the size of the parameter it resolves to.
    constexpr CTransactionItem WithReplyWidth(uint8_t bytes) const {
        CTransactionItem item = *this;
        item.m_replyWidth = bytes;
        return item;
    }

    constexpr Kind GetKind() const { return m_kind; }
    /// The id of the parameter, or of the array or collection where the path begins.
    constexpr int32_t GetId() const { return m_id; }
    /// 0 for the whole value.
    constexpr uint32_t GetMask() const { return m_mask; }
    constexpr std::span<const CIndexSpecification> GetPath() const { return {m_path, m_pathLength}; }
    /// 0 for as many bytes as the parameter has.
    constexpr uint8_t GetReplyWidth() const { return m_replyWidth; }
    /// In a reply: the byte that the device sent last.
    constexpr uint8_t GetConstant() const { return m_constant; }
    constexpr void SetConstant(uint8_t value) { m_constant = value; }

private:
    constexpr CTransactionItem(Kind kind, int32_t id, uint32_t mask)
        : m_id(id)
        , m_mask(mask)
        , m_kind(kind) {}

    const CIndexSpecification* m_path = nullptr;
    int32_t m_id;
    uint32_t m_mask;
    Kind m_kind;
    uint8_t m_pathLength = 0;
    uint8_t m_constant = 0;
    uint8_t m_replyWidth = 0;
};
