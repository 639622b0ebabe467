// The layout that leaves every control where it is.
#pragma once

#include "ui/framework/layouts/LayoutManagerBase.h"

/// It only reports how far the items reach. That size never shrinks from one Arrange to the next.
class CDummyLayout final : public CLayoutManagerBase {
public:
    void Arrange() override;

private:
    SIZE m_extent;
};
