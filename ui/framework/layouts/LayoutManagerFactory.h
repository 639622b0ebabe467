// Makes the layout manager that a layout description names.
#pragma once

#include "ui/framework/layouts/ILayoutManager.h"

#include <memory>
#include <string_view>

/// The line between the columns of the double-column layout.
enum class VerticalDivider : bool { None, Drawn };

class CLayoutManagerFactory {
public:
    CLayoutManagerFactory() = delete;

    /// The name is exactly "SingleColumnLayout", "DoubleColumnLayout" or "DummyLayout"; any other gives null.
    static std::unique_ptr<ILayoutManager>
    CreateLayoutManager(std::u16string_view name, IApplicationViewLayout* target, VerticalDivider divider);
};
