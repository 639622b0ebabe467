// Two panes side by side with a bar between them.
#pragma once

#include "platform/windows/controls/ControlHandle.h"

constexpr int SPLIT_PANE_NONE = -1;
constexpr int SPLIT_PANE_LEFT = 0;
constexpr int SPLIT_PANE_RIGHT = 1;

/// The panes keep their proportion when the window is resized. The bar is dragged as an outline and the panes
/// follow on release; a double click does nothing. WM_COMMAND and WM_NOTIFY of its children go on to its
/// parent.
class CSplitterWindow : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// Places a child of the splitter, or none, in the pane. It neither shows it nor hides the one before.
    /// False for a pane that does not exist.
    bool SetSplitterPane(int pane, HWND window) const;
    HWND GetSplitterPane(int pane) const;

    /// The width of the left pane in pixels; -1 is the middle.
    void SetSplitterPos(int position) const;
    int GetSplitterPos() const;

    /// Shows this pane alone and hides the other; SPLIT_PANE_NONE shows both.
    void SetSinglePaneMode(int pane) const;
    int GetSinglePaneMode() const;
};
