// One flag of a bit-enumerated parameter.
#pragma once

#include "platform/threads/Messages.h"

#include <string>
#include <string_view>

/// A plain value: the check box that shows the flag belongs to the control.
class CBitEnumerator {
public:
    /// The value is the mask of the flag's bits. The dialog item is the check box of a page's template that
    /// the control is to take over, if there is one.
    CBitEnumerator(std::u16string_view label, std::u16string_view tooltip, uint32_t value,
                   HWND dialogItem = nullptr)
        : m_label(label)
        , m_tooltip(tooltip)
        , m_value(value)
        , m_dialogItem(dialogItem) {}
    CBitEnumerator(std::u16string_view label, uint32_t value, HWND dialogItem)
        : CBitEnumerator(label, u"Default Toolttip", value, dialogItem) {}
    CBitEnumerator(std::u16string_view label, uint32_t value)
        : CBitEnumerator(label, {}, value, nullptr) {}
    CBitEnumerator(uint32_t value, HWND dialogItem)
        : CBitEnumerator({}, {}, value, dialogItem) {}

    const std::u16string& GetLabel() const { return m_label; }
    const std::u16string& GetTooltip() const { return m_tooltip; }
    uint32_t GetValue() const { return m_value; }
    HWND GetDialogItem() const { return m_dialogItem; }

private:
    std::u16string m_label;
    std::u16string m_tooltip;
    uint32_t m_value;
    HWND m_dialogItem;
};
