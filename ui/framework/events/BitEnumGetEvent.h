// A bit-enumeration control asks for its flags.
#pragma once

#include "ui/framework/events/QueryEvent.h"

class CBitEnumGetEvent final : public CQueryEvent {
public:
    explicit CBitEnumGetEvent(EventSource source)
        : CQueryEvent(EventType::BitEnumGet, std::move(source)) {}

    uint32_t GetValue() const { return m_value; }
    void SetValue(uint32_t value) { m_value = value; }

private:
    uint32_t m_value = 0;
};
