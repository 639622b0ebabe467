// A control that is no text field, such as the date picker, has a new value.
#pragma once

#include "ui/framework/events/TextEvent.h"

class CGenericSetEvent final : public CTextEvent {
public:
    CGenericSetEvent(EventSource source, std::u16string_view text, Input input)
        : CTextEvent(EventType::GenericSet, std::move(source), text, input) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnGenericSet(*this); }
};
