#include "ui/framework/layouts/SingleColumnLayout.h"

#include "ui/framework/controls/ILayoutItem.h"

namespace {
constexpr LONG GROUP_GAP = 22;
constexpr int32_t NO_GROUP = 0;
} // namespace

void CSingleColumnLayout::Arrange() {
    SIZE extent = EMPTY_EXTENT;
    RECT previous{.bottom = TOP_MARGIN - ROW_GAP};
    int32_t previousGroup = NO_GROUP;
    for (ILayoutItem* item : GetItems()) {
        const int32_t group = item->GetGroupType();
        if (group != NO_GROUP && group == previousGroup)
            item->SetPosition({previous.right + GROUP_GAP, previous.top});
        else
            item->SetPosition({LEFT_MARGIN, previous.bottom + ROW_GAP});
        previous = MakeRect(item->GetPosition(), item->GetSize());
        previousGroup = group;
        Extend(extent, {previous.right, previous.bottom});
    }
    ReportContentSize(extent);
}
