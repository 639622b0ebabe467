// Builds the navigation tree and the generic views that a layout description asks for.
#pragma once

#include "platform/windows/controls/TreeView.h"
#include "platform/xml/Dom.h"
#include "ui/framework/layouts/ILayoutParser.h"

/// Keeps nothing from one description to the next. The views that it creates belong to the controller.
class CLayoutDescriptionParser final : public ILayoutParser {
public:
    void Init(HWND parent, IUIController* controller, INavigationArea* navigation) override;
    /// Throws for a malformed attribute of a view or a control; the views before that one stay.
    void Parse(std::u16string_view layoutDescription) override;

private:
    void AddEntries(const IXMLDOMNodeList& elements, HTREEITEM parent) const;
    /// In place of the view that has its id.
    void AddGenericView(const IXMLDOMNode& element) const;

    HWND m_parent = nullptr;
    IUIController* m_controller = nullptr;
    INavigationArea* m_navigation = nullptr;
};
