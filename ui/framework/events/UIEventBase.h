// What all events of a user interface have in common.
#pragma once

#include "ui/framework/events/IUIEventCallback.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

enum class EventType : int32_t {
    TextDataGet = 1,
    TextDataSet = 2,
    Action = 3,
    ViewRequest = 4,
    ComboBoxGet = 5,
    ComboBoxSet = 6,
    BitEnumGet = 7,
    BitEnumSet = 8,
    ViewActivated = 9,
    GenericSet = 10,
    OptionGet = 11,
    OptionSet = 12,
};

/// A user's action, or a control's question, on its way to the edit model. The raiser builds it on its stack,
/// hands it to IUIController::FireEvent and reads the handler's answer out of it afterwards; nobody keeps it.
class CUIEventBase {
public:
    CUIEventBase(const CUIEventBase&) = delete;
    CUIEventBase& operator=(const CUIEventBase&) = delete;
    virtual ~CUIEventBase() = default;

    /// Calls the handler that belongs to this kind of event and tells whether it took the event.
    virtual bool Accept(IUIEventCallback& callback) = 0;

    EventType GetEventType() const { return m_type; }

    /// How a handler refuses a value: the raising control shows the text. An empty text is an error too.
    void SetError(std::u16string_view text) { m_error = text; }
    bool HasError() const { return m_error.has_value(); }
    std::u16string GetErrorText() const { return m_error.value_or(u""); }

protected:
    explicit CUIEventBase(EventType type)
        : m_type(type) {}

private:
    EventType m_type;
    std::optional<std::u16string> m_error;
};
