// The windows that fill a control.
#pragma once

#include "ui/framework/areas/ActionArea.h"
#include "ui/framework/areas/IdentificationArea.h"
#include "ui/framework/areas/NavigationArea.h"
#include "ui/framework/areas/StatusArea.h"
#include "ui/framework/areas/ToolbarArea.h"

class CUIController;

/// From top to bottom: identification, toolbar, the splitter with the tree and the active view, the action
/// buttons and the status bar. Their windows go with the control's.
struct CFrameAreas {
    /// Also introduces the areas and the controller to each other.
    void Create(HWND control, CUIController& controller, ITextResource& textProvider);
    bool Exist() const { return IsWindow(splitter); }
    /// The splitter gets the height that the others leave. In a window too low for these, the status bar is
    /// served first, then the toolbar, the buttons and the identification.
    void Arrange(SIZE client) const;

    HWND splitter = nullptr;
    CNavigationArea navigation;
    CStatusArea status;
    CIdentificationArea identification;
    CActionArea actions;
    CToolbarArea toolbar;
};
