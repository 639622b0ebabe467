// A text control asks for its text.
#pragma once

#include "ui/framework/events/QueryEvent.h"

class CTextDataGetEvent final : public CQueryEvent {
public:
    explicit CTextDataGetEvent(EventSource source)
        : CQueryEvent(EventType::TextDataGet, std::move(source)) {}

    const std::u16string& GetText() const { return m_text; }
    void SetText(std::u16string_view text) { m_text = text; }
    const std::u16string& GetAdditionalText() const { return m_additionalText; }
    void SetAdditionalText(std::u16string_view text) { m_additionalText = text; }

private:
    std::u16string m_text;
    std::u16string m_additionalText;
};
