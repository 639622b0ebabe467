// The user has finished typing into a field.
#pragma once

#include "ui/framework/events/TextEvent.h"

class CTextDataSetEvent final : public CTextEvent {
public:
    CTextDataSetEvent(EventSource source, std::u16string_view text, Input input)
        : CTextEvent(EventType::TextDataSet, std::move(source), text, input) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnTextDataSet(*this); }
};
