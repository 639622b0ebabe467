// Builds the navigation tree and the generic views that a layout description asks for.
#pragma once

#include "ui/framework/layouts/ILayoutParser.h"

/// Keeps nothing from one description to the next. The views that it creates belong to the controller.
class CLayoutDescriptionParser final : public ILayoutParser {
public:
    void Init(HWND parent, IUIController* controller, INavigationArea* navigation) override;
    void Parse(std::u16string_view layoutDescription) override;

private:
    HWND m_parent = nullptr;
    IUIController* m_controller = nullptr;
    INavigationArea* m_navigation = nullptr;
};
