// A control as a layout manager sees it.
#pragma once

#include "platform/windows/Geometry.h"

/// Positions are in the client coordinates of the control's view; size and position are those of the
/// rectangle around all of the control's windows.
class ILayoutItem {
public:
    virtual ~ILayoutItem() = default;

    virtual SIZE GetSize() const = 0;
    virtual POINT GetPosition() const = 0;
    virtual void SetPosition(POINT position) = 0;

    /// In a single column, neighbours of one group stand side by side; 0 is no group.
    int32_t GetGroupType() const { return m_groupType; }
    void SetGroupType(int32_t groupType) { m_groupType = groupType; }
    /// In two columns, both go on at the same height with this item.
    bool IsNewRow() const { return m_newRow; }
    void SetNewRow(bool newRow) { m_newRow = newRow; }
    /// 0 is the left column, any other the right one.
    int32_t GetColumn() const { return m_column; }
    void SetColumn(int32_t column) { m_column = column; }

private:
    int32_t m_groupType = 0;
    bool m_newRow = true;
    int32_t m_column = 0;
};
