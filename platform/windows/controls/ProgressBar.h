// A bar that shows how far something has come.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

/// The range is 0 to 100 at first.
class CProgressBarCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    void SetRange(int lower, int upper) const;
    /// A position outside the range counts as its nearer end.
    void SetPos(int position) const;
};
