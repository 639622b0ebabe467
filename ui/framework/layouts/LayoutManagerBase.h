// What the layout managers have in common: their items, their target and their spacing.
#pragma once

#include "platform/windows/Geometry.h"
#include "ui/framework/layouts/ILayoutManager.h"

#include <vector>

class CLayoutManagerBase : public ILayoutManager {
public:
    void AddItem(ILayoutItem* item) final;
    void SetTarget(IApplicationViewLayout* target) final { m_target = target; }

protected:
    // In pixels.
    static constexpr LONG LEFT_MARGIN = 22;
    static constexpr LONG TOP_MARGIN = 20;
    static constexpr LONG ROW_GAP = 8;
    /// What a column layout without items reports.
    static constexpr SIZE EMPTY_EXTENT = {LEFT_MARGIN, ROW_GAP};

    const std::vector<ILayoutItem*>& GetItems() const { return m_items; }
    IApplicationViewLayout* GetTarget() const { return m_target; }
    void ReportContentSize(SIZE extent) const;
    /// Widens the extent so that it reaches the point.
    static void Extend(SIZE& extent, POINT point);

private:
    std::vector<ILayoutItem*> m_items;
    IApplicationViewLayout* m_target = nullptr;
};
