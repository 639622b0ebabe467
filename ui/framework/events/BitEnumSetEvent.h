// The user has set or cleared a flag of a bit enumeration.
#pragma once

#include "ui/framework/events/ControlEvent.h"

class CBitEnumSetEvent final : public CControlEvent {
public:
    /// The value holds all flags of the parameter.
    CBitEnumSetEvent(EventSource source, uint32_t value, Input input)
        : CControlEvent(EventType::BitEnumSet, std::move(source))
        , m_value(value)
        , m_input(input) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnBitEnumSet(*this); }

    uint32_t GetValue() const { return m_value; }
    bool IsValid() const { return m_input == Input::Valid; }

private:
    uint32_t m_value;
    Input m_input;
};
