// Writes down the events of a user interface.
#pragma once

#include "platform/text/Utf.h"
#include "ui/framework/events/ActionEvent.h"
#include "ui/framework/events/BitEnumSetEvent.h"
#include "ui/framework/events/ComboBoxSetEvent.h"
#include "ui/framework/events/GenericSetEvent.h"
#include "ui/framework/events/OptionSetEvent.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/events/ViewActivatedEvent.h"
#include "ui/framework/events/ViewRequestEvent.h"

#include <functional>
#include <string>
#include <vector>

/// One line for each event, with the tag before "=":
///
///     text 12=1.5          generic 12=2024-12-31      text 12=abc invalid       bits 12=5
///     combo 12=7 at 2      combo 12 empty             option 12=7
///     action 50            action 10 checked          action 10 unchecked       action -1 tag OK
///     activated 3          request 3
///
/// Questions are not written down and not taken, unless `onEvent` answers them.
class EventRecorder : private IUIEventCallback {
public:
    /// Runs after the event was written down, as the edit model's handler; its result is FireEvent's.
    std::function<bool(CUIEventBase&)> onEvent;
    /// Of the latest event of a control.
    EventSource lastSource;

    bool Record(CUIEventBase& event) {
        if (const auto* control = dynamic_cast<CControlEvent*>(&event))
            lastSource = {control->GetViewId(), control->GetControlId(), control->GetTag()};
        const bool taken = event.Accept(*this);
        const auto handler = onEvent;
        return handler ? handler(event) : taken;
    }

    /// Those since the last call.
    std::vector<std::string> TakeEvents() { return std::exchange(m_events, {}); }

private:
    bool Add(std::string line) {
        m_events.push_back(std::move(line));
        return true;
    }
    bool AddValue(const std::string& kind, const CControlEvent& event, const std::string& value,
                  bool valid = true) {
        return Add(kind + ' ' + ToUtf8(event.GetTag()) + '=' + value + (valid ? "" : " invalid"));
    }

    bool OnAction(CActionEvent& event) override {
        auto line = "action " + std::to_string(event.GetActionId());
        if (event.GetCheckState() != CheckState::NotACheckButton)
            line += event.GetCheckState() == CheckState::Checked ? " checked" : " unchecked";
        return Add(event.GetTag().empty() ? line : line + " tag " + ToUtf8(event.GetTag()));
    }
    bool OnViewActivated(CViewActivatedEvent& event) override {
        return Add("activated " + std::to_string(event.GetViewId()));
    }
    bool OnViewRequest(CViewRequestEvent& event) override {
        return Add("request " + std::to_string(event.GetViewId()));
    }
    bool OnBitEnumSet(CBitEnumSetEvent& event) override {
        return AddValue("bits", event, std::to_string(event.GetValue()), event.IsValid());
    }
    bool OnComboBoxSet(CComboBoxSetEvent& event) override {
        if (event.GetChoice().IsEmpty())
            return Add("combo " + ToUtf8(event.GetTag()) + " empty");
        return AddValue("combo", event,
                        ToUtf8(event.GetChoice().GetTag()) + " at " +
                            std::to_string(event.GetSelectedIndex()));
    }
    bool OnTextDataSet(CTextDataSetEvent& event) override {
        return AddValue("text", event, ToUtf8(event.GetText()), event.IsValid());
    }
    bool OnGenericSet(CGenericSetEvent& event) override {
        return AddValue("generic", event, ToUtf8(event.GetText()), event.IsValid());
    }
    bool OnOptionSet(COptionSetEvent& event) override {
        return AddValue("option", event, ToUtf8(event.GetChoice().GetTag()));
    }

    std::vector<std::string> m_events;
};
