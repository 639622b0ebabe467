// Texts, icons, pictures and lines.
#pragma once

#include "platform/windows/controls/ControlHandle.h"
#include "platform/windows/drawing/Image.h"

/// A text wraps when the window is high enough for two lines. Beside a field, a text or an icon is shown on
/// the field's line even when its rectangle is a few pixels off. With SS_NOTIFY a click sends STN_CLICKED.
class CStatic : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// No icon clears it; the same one again costs nothing. Answers the icon shown before.
    HICON SetIcon(const HICON& icon) const;
    /// The window takes the bitmap's size; without one it becomes empty.
    void SetBitmap(const HBITMAP& bitmap) const;
    /// The icon or the bitmap.
    CImage GetImage() const;

    /// Dark blue, with a hand cursor, underlined while the mouse is over it. Adds SS_NOTIFY.
    void ShowAsLink() const;
};
