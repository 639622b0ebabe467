// A strip of buttons with images.
#pragma once

#include "platform/windows/controls/ControlHandle.h"
#include "platform/windows/drawing/Image.h"

#include <optional>

/// With NMTTDISPINFO, when the tooltip of a button, also of a disabled one, is about to be shown.
constexpr int TTN_GETDISPINFOW = -530;

struct NMTTDISPINFO {
    NMHDR hdr;           ///< from the toolbar; idFrom is the button's command id
    std::u16string text; ///< for the handler to fill in
};

struct ToolBarButton {
    enum class Kind { Plain, Check };

    int command = 0;
    CImage image = {}; ///< shown 16 pixels wide
    Kind kind = Kind::Plain;
    bool enabled = true;
    bool checked = false;
};

/// Has its own height from its creation on. A click sends WM_COMMAND with BN_CLICKED, the command id and the
/// toolbar's handle; a check button has toggled by then, and any button may be deleted there. It never takes
/// the focus.
class CToolBarCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    void AddButton(const ToolBarButton& button) const;
    void AddSeparator() const;

    // These mean the first button with the command id.
    bool DeleteButton(int command) const;
    void EnableButton(int command, bool enable) const;
    /// As it is now.
    std::optional<ToolBarButton> GetButton(int command) const;
    /// In client coordinates.
    RECT GetButtonRect(int command) const;
};
