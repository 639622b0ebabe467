// What the events of parameter-bound controls have in common.
#pragma once

#include "ui/framework/events/UIEventBase.h"

#include <utility>

/// The control that raises an event.
struct EventSource {
    int32_t viewId = 0;
    int32_t controlId = 0;
    /// The id of the control's parameter, in decimal.
    std::u16string tag;
};

/// A control's own verdict on what the user entered. A handler writes only valid input.
enum class Input : bool { Invalid, Valid };

class CControlEvent : public CUIEventBase {
public:
    int32_t GetViewId() const { return m_source.viewId; }
    int32_t GetControlId() const { return m_source.controlId; }
    const std::u16string& GetTag() const { return m_source.tag; }

protected:
    CControlEvent(EventType type, EventSource source)
        : CUIEventBase(type)
        , m_source(std::move(source)) {}

private:
    EventSource m_source;
};
