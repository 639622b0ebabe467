// The user has picked another radio button of an option control.
#pragma once

#include "ui/framework/controls/Choice.h"
#include "ui/framework/events/ControlEvent.h"

class COptionSetEvent final : public CControlEvent {
public:
    COptionSetEvent(EventSource source, CChoice choice)
        : CControlEvent(EventType::OptionSet, std::move(source))
        , m_choice(std::move(choice)) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnOptionSet(*this); }

    const CChoice& GetChoice() const { return m_choice; }

private:
    CChoice m_choice;
};
