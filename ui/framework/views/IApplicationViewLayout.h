// A view as its layout manager and the layout parser see it.
#pragma once

#include "platform/windows/Geometry.h"
#include "ui/framework/layouts/ILayoutManager.h"

#include <memory>

class IApplicationViewLayout {
public:
    virtual ~IApplicationViewLayout() = default;

    /// Null when the view has none.
    virtual ILayoutManager* GetLayoutManager() const = 0;
    virtual void SetLayoutManager(std::unique_ptr<ILayoutManager> layoutManager) = 0;
    /// The view scrolls back to its top left corner, and shows scroll bars while it is smaller than this.
    virtual void SetContentSize(SIZE size) = 0;
};
