// Scrolling of a dialog or a plain window whose content is larger than it is.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// Scroll bars appear while the window is smaller than its content, and the children move with the offset.
/// The wheel scrolls it, and never changes a field.
class CScrollView : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// Also scrolls back to (0, 0).
    void SetContentSize(SIZE size) const;
    SIZE GetContentSize() const;
    POINT GetScrollOffset() const;
};
