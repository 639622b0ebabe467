// The layout with two columns, and a line between them if wanted.
#pragma once

#include "platform/threads/Messages.h"
#include "ui/framework/layouts/LayoutManagerBase.h"

/// Each column fills from the top; an item that starts a new row lines the two up again. The left column is
/// as wide as its widest item.
class CDoubleColumnLayout final : public CLayoutManagerBase {
public:
    void Arrange() override;

    /// The line is a child of the target's window and goes with it. A target that is no view gets none.
    void SetVerticalDivider(bool wanted) { m_hasDivider = wanted; }
    bool HasVerticalDivider() const { return m_hasDivider; }

private:
    void CreateDivider(const RECT& rect);

    bool m_hasDivider = false;
    HWND m_divider = nullptr;
};
