// Who is told when the user turns to another page of a tab control.
#pragma once

class IApplicationView;

class ITabChangedHandler {
public:
    virtual ~ITabChangedHandler() = default;

    /// Either page may be null.
    virtual void OnTabChanged(IApplicationView* newPage, IApplicationView* oldPage) = 0;
};
