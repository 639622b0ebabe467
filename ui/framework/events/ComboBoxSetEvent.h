// The user has picked an entry of a combo box.
#pragma once

#include "ui/framework/controls/Choice.h"
#include "ui/framework/events/ControlEvent.h"

class CComboBoxSetEvent final : public CControlEvent {
public:
    /// Without a selection the choice is the empty one and the index -1.
    CComboBoxSetEvent(EventSource source, CChoice choice, int32_t selectedIndex)
        : CControlEvent(EventType::ComboBoxSet, std::move(source))
        , m_choice(std::move(choice))
        , m_selectedIndex(selectedIndex) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnComboBoxSet(*this); }

    const CChoice& GetChoice() const { return m_choice; }
    int32_t GetSelectedIndex() const { return m_selectedIndex; }

private:
    CChoice m_choice;
    int32_t m_selectedIndex;
};
