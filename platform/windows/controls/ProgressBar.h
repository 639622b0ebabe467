// A bar that shows how far something has come.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

class CProgressBarCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// In percent. A position outside 0 to 100 counts as the nearer end.
    void SetPos(int position) const;
};
