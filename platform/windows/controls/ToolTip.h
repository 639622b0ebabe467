// The tooltips of the windows of one view.
#pragma once

#include "platform/threads/Messages.h"

#include <map>
#include <string>
#include <string_view>

enum class ToolTipStyle { Plain, Balloon };

/// Shows a tip only for mouse messages that are relayed to it, which a CMessageHook does. Tips are plain
/// text, wrapped at 300 pixels. A static needs SS_NOTIFY to have one.
class CToolTipCtrl {
public:
    /// Plain at first. A balloon has round corners and a stem that points to the mouse.
    void SetStyle(ToolTipStyle style) { m_style = style; }

    /// Sets or replaces; an empty text removes. Nothing for a dead window.
    void SetToolTip(HWND window, std::u16string_view text);

    /// Shows the tip of the message's window if the mouse has come to rest there.
    void RelayEvent(const MSG& message) const;

private:
    ToolTipStyle m_style = ToolTipStyle::Plain;
    std::map<HWND, std::u16string> m_tips;
};
