#include "ui/framework/layouts/DoubleColumnLayout.h"

#include "platform/windows/WindowFunctions.h"
#include "ui/framework/controls/ILayoutItem.h"
#include "ui/framework/views/IApplicationView.h"
#include "ui/framework/views/IApplicationViewLayout.h"

#include <algorithm>

namespace {
constexpr LONG COLUMN_GAP = 88;
constexpr int32_t LEFT_COLUMN = 0;
} // namespace

void CDoubleColumnLayout::Arrange() {
    LONG leftWidth = 0;
    for (const ILayoutItem* item : GetItems())
        if (item->GetColumn() == LEFT_COLUMN)
            leftWidth = std::max(leftWidth, item->GetSize().cx);

    // Where the next item of each column goes.
    POINT left{LEFT_MARGIN, TOP_MARGIN};
    POINT right{LEFT_MARGIN + leftWidth + COLUMN_GAP, TOP_MARGIN};
    const auto bottom = [&] { return std::max(left.y, right.y); };

    SIZE extent = EMPTY_EXTENT;
    for (ILayoutItem* item : GetItems()) {
        if (item->IsNewRow())
            left.y = right.y = bottom();
        POINT& next = item->GetColumn() == LEFT_COLUMN ? left : right;
        item->SetPosition(next);
        const SIZE size = item->GetSize();
        next.y += size.cy + ROW_GAP;
        // The right column gets room for the widest item of either column.
        Extend(extent, {right.x + size.cx, bottom()});
    }

    if (m_hasDivider) {
        const LONG x = right.x - COLUMN_GAP / 2;
        CreateDivider({x, TOP_MARGIN, x + 1, bottom()});
    }
    ReportContentSize(extent);
}

void CDoubleColumnLayout::CreateDivider(const RECT& rect) {
    const auto* view = dynamic_cast<const IApplicationView*>(GetTarget());
    if (!view)
        return;
    DestroyWindow(m_divider);
    m_divider = CreateWindowEx(
        view->GetHwnd(),
        {.windowClass = WindowClass::Static, .style = WS_CHILD | WS_VISIBLE | SS_ETCHEDVERT, .rect = rect});
}
