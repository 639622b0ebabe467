// The row of push buttons below the views.
#pragma once

#include "platform/threads/Messages.h"
#include "platform/windows/drawing/Color.h"
#include "platform/windows/drawing/Font.h"
#include "ui/framework/IInternalUpdateUI.h"
#include "ui/framework/areas/IWindowVisibility.h"

/// Within its group a button stands right of those added before it.
enum class ButtonPlacement : int32_t {
    Right = 0,
    Left = 1,
    /// Stays at the rectangle that it was added with.
    Fixed = 2,
};

/// A click raises a CActionEvent with the button's action id. An id that no button has is ignored, and the
/// operations with a result answer false for it.
class IActionArea : public IInternalUpdateUI, public IWindowVisibility {
public:
    virtual HWND GetHwnd() const = 0;

    /// False, and no change, when there is a button with this id.
    virtual bool AddButton(int32_t actionId, std::u16string_view label, ButtonPlacement placement,
                           const RECT& rect = {0, 0, 100, 28}) = 0;
    /// Allowed inside the button's own click.
    virtual bool RemoveButton(int32_t actionId) = 0;
    virtual void RemoveAllButtons() = 0;
    virtual bool SetButtonText(std::u16string_view label, int32_t actionId) = 0;
    virtual void EnableButton(int32_t actionId, bool enable) = 0;
    virtual void EnableAllButtons(bool enable) = 0;

    /// A picture at the left end, without the colour of its top left pixel. False when it cannot be loaded.
    virtual bool SetBackgroundBitmap(std::u16string_view path) = 0;
    /// A line of text in place of the picture. The area chooses the font's height.
    virtual bool SetBackgroundText(std::u16string_view text, const LOGFONT& font, COLORREF color) = 0;
};
