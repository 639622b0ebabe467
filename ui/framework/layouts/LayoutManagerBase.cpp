#include "ui/framework/layouts/LayoutManagerBase.h"

#include "ui/framework/views/IApplicationViewLayout.h"

#include <algorithm>

void CLayoutManagerBase::AddItem(ILayoutItem* item) {
    if (item)
        m_items.push_back(item);
}

void CLayoutManagerBase::ReportContentSize(SIZE extent) const {
    if (m_target)
        m_target->SetContentSize(extent);
}

void CLayoutManagerBase::Extend(SIZE& extent, POINT point) {
    extent = {std::max(extent.cx, point.x), std::max(extent.cy, point.y)};
}
