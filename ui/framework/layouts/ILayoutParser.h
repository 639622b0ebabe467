// What turns a layout description into entries of the navigation tree and views.
#pragma once

#include "platform/threads/Messages.h"

#include <string_view>

class INavigationArea;
class IUIController;

/// Through this the controller has layouts built without knowing any kind of view or control.
class ILayoutParser {
public:
    virtual ~ILayoutParser() = default;

    /// The parent is that of the views to be created. Nothing is owned.
    virtual void Init(HWND parent, IUIController* controller, INavigationArea* navigation) = 0;
    /// Reads a `UILayoutDescription` document. A text that is no XML changes nothing.
    virtual void Parse(std::u16string_view layoutDescription) = 0;
};
