// The layout that puts the controls one below the other.
#pragma once

#include "ui/framework/layouts/LayoutManagerBase.h"

/// Neighbours with the same group type, other than 0, stand side by side. The next row starts below the last
/// of them.
class CSingleColumnLayout final : public CLayoutManagerBase {
public:
    void Arrange() override;
};
