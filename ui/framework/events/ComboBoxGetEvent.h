// A combo box asks for its choices and its text.
#pragma once

#include "ui/framework/controls/ChoiceCollection.h"
#include "ui/framework/events/QueryEvent.h"

class CComboBoxGetEvent final : public CQueryEvent {
public:
    explicit CComboBoxGetEvent(EventSource source)
        : CQueryEvent(EventType::ComboBoxGet, std::move(source)) {}

    /// A handler may change them in place.
    CChoiceCollection& GetChoices() { return m_choices; }
    void SetChoices(const CChoiceCollection& choices) {
        m_choices = choices;
        m_choicesSupplied = true;
    }
    bool AreChoicesSupplied() const { return m_choicesSupplied; }

    const std::u16string& GetText() const { return m_text; }
    void SetText(std::u16string_view text) { m_text = text; }

private:
    CChoiceCollection m_choices;
    bool m_choicesSupplied = false;
    std::u16string m_text;
};
