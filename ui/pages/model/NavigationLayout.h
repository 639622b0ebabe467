// The navigation tree of a control, as a table and as the text that the layout parser reads.
#pragma once

#include "ui/pages/ViewId.h"

#include <span>
#include <string>
#include <string_view>

class ITextResource;

/// The rows stand in the order in which the expanded tree shows them.
struct NavigationRow {
    /// 1 is the top. A row is at most one level below the row before it.
    size_t level;
    std::u16string_view labelKey;
    View::Id view;
};

/// A `UILayoutDescription` that holds only the navigation area. A label may contain any character.
std::u16string BuildNavigationLayout(std::span<const NavigationRow> rows, const ITextResource& texts);
