// The user has clicked a button of the action area, the toolbar or a view, or a picture with an action.
#pragma once

#include "ui/framework/events/UIEventBase.h"

/// The state of a button after the click.
enum class CheckState : int32_t { Checked = 0, Unchecked = 1, NotACheckButton = 2 };

class CActionEvent final : public CUIEventBase {
public:
    explicit CActionEvent(int32_t actionId)
        : CUIEventBase(EventType::Action)
        , m_actionId(actionId) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnAction(*this); }

    int32_t GetActionId() const { return m_actionId; }
    CheckState GetCheckState() const { return m_checkState; }
    void SetCheckState(CheckState state) { m_checkState = state; }
    /// The tag of a button control; empty for the other raisers.
    const std::u16string& GetTag() const { return m_tag; }
    void SetTag(std::u16string_view tag) { m_tag = tag; }

private:
    int32_t m_actionId;
    CheckState m_checkState = CheckState::NotACheckButton;
    std::u16string m_tag;
};
