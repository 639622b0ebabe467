// What the questions of controls have in common.
#pragma once

#include "ui/framework/events/ControlEvent.h"

/// A control asks for its value. IUIEventCallback has no handler for questions: an edit model that wants to
/// answer one picks it out by its type in IUIEditModel::OnUIEvent and fills in the answers.
class CQueryEvent : public CControlEvent {
public:
    bool Accept(IUIEventCallback& /*callback*/) final { return false; }

    bool GetEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled) { m_enabled = enabled; }
    /// Free for a control and its edit model to agree on.
    bool GetSecondFlag() const { return m_secondFlag; }
    void SetSecondFlag(bool flag) { m_secondFlag = flag; }
    /// The control keeps a supplied value as the one that it compares the user's changes with.
    bool GetValueSupplied() const { return m_valueSupplied; }
    void SetValueSupplied() { m_valueSupplied = true; }

protected:
    using CControlEvent::CControlEvent;

private:
    bool m_enabled = true;
    bool m_secondFlag = false;
    bool m_valueSupplied = false;
};
