#include "ui/framework/layouts/DummyLayout.h"

#include "ui/framework/controls/ILayoutItem.h"

void CDummyLayout::Arrange() {
    for (const ILayoutItem* item : GetItems()) {
        const RECT rect = MakeRect(item->GetPosition(), item->GetSize());
        Extend(m_extent, {rect.right, rect.bottom});
    }
    ReportContentSize(m_extent);
}
