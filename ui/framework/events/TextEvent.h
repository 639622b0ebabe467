// What the events that carry a value as text have in common.
#pragma once

#include "ui/framework/events/ControlEvent.h"

class CTextEvent : public CControlEvent {
public:
    const std::u16string& GetText() const { return m_text; }
    bool IsValid() const { return m_input == Input::Valid; }

protected:
    CTextEvent(EventType type, EventSource source, std::u16string_view text, Input input)
        : CControlEvent(type, std::move(source))
        , m_text(text)
        , m_input(input) {}

private:
    std::u16string m_text;
    Input m_input;
};
