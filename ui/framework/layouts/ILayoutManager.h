// What places the controls of a generic view.
#pragma once

class IApplicationViewLayout;
class ILayoutItem;

/// The view owns its layout manager, which owns neither the items nor the target.
class ILayoutManager {
public:
    virtual ~ILayoutManager() = default;

    /// Items are placed in the order in which they were added. Null is ignored.
    virtual void AddItem(ILayoutItem* item) = 0;
    /// Places the items and tells the target the size of the content.
    virtual void Arrange() = 0;
    virtual void SetTarget(IApplicationViewLayout* target) = 0;
};
