// An option control asks which of its choices is selected.
#pragma once

#include "ui/framework/controls/ChoiceCollection.h"
#include "ui/framework/events/QueryEvent.h"

class COptionGetEvent final : public CQueryEvent {
public:
    COptionGetEvent(EventSource source, CChoiceCollection choices)
        : CQueryEvent(EventType::OptionGet, std::move(source))
        , m_choices(std::move(choices)) {}

    /// A handler answers by changing them in place.
    CChoiceCollection& GetChoices() { return m_choices; }

private:
    CChoiceCollection m_choices;
};
