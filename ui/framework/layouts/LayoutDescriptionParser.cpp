#include "ui/framework/layouts/LayoutDescriptionParser.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/Keyboard.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/controls/FdtControlBase.h"
#include "ui/framework/controls/factory/FdtControlFactory.h"
#include "ui/framework/layouts/LayoutManagerFactory.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/GenericApplicationView.h"

#include <algorithm>

namespace {
int32_t ReadId(const IXMLDOMNode& element, std::u16string_view path) {
    return static_cast<int32_t>(CGlobalUtilities::ToULong(CGlobalUtilities::GetNodeValue(element, path)));
}

/// Only the number 0, or no attribute, leaves it out.
VerticalDivider ReadDivider(const IXMLDOMNode& view) {
    const auto text = CGlobalUtilities::GetNodeValue(view, u"./@verticalDivider", u"0");
    return ValueOr(1, [&] { return CConversions::to_long(text); }) != 0 ? VerticalDivider::Drawn
                                                                        : VerticalDivider::None;
}

int32_t WidestLabel(const IXMLDOMNode& view) {
    LONG widest = 0;
    for (const auto& label : view.selectNodes(u"./*/@label"))
        widest = std::max(widest, GetTextExtent(label.nodeValue().value_or(u"")).cx);
    return widest;
}

/// The label width of the controls that are constructed while it exists.
class LabelColumn {
public:
    explicit LabelColumn(int32_t width)
        : m_previous(std::exchange(CFdtControlBase::labelColumnWidth, width)) {}
    LabelColumn(const LabelColumn&) = delete;
    LabelColumn& operator=(const LabelColumn&) = delete;
    ~LabelColumn() { CFdtControlBase::labelColumnWidth = m_previous; }

private:
    int32_t m_previous;
};
} // namespace

void CLayoutDescriptionParser::Init(HWND parent, IUIController* controller, INavigationArea* navigation) {
    m_parent = parent;
    m_controller = controller;
    m_navigation = navigation;
}

void CLayoutDescriptionParser::Parse(std::u16string_view layoutDescription) {
    const auto document = CGlobalUtilities::LoadXMLFromString(layoutDescription);
    if (!document)
        return;
    const CTreeViewCtrl tree(m_navigation->GetHwnd());
    std::optional<int32_t> selectedView;
    if (const auto* entry = m_navigation->GetEntry(tree.GetSelectedItem()))
        selectedView = entry->viewId;

    const auto entries = document.selectNodes(u"//NavigationArea/Entry");
    if (!entries.empty())
        m_navigation->DeleteAllEntries();
    AddEntries(entries, TVI_ROOT);
    if (CGlobalUtilities::GetNodeValue(document, u"//NavigationArea/@hide") == u"1")
        m_controller->HideNavigation(true);

    if (const auto area = document.selectSingleNode(u"//ApplicationArea"))
        for (const auto& view : area.childNodes())
            if (view.IsElement() && view.nodeName() == u"GenericView")
                AddGenericView(view);

    // A view reports only changes of its state, so new entries have to ask the views that are there already.
    m_navigation->RefreshViewState(NO_VIEW);

    // Selecting activates the view. After a description without entries that is left to the caller.
    if (!entries.empty() &&
        tree.SelectItem(selectedView ? m_navigation->FindItemByViewId(*selectedView) : tree.GetRootItem()))
        SetFocus(tree.Handle());
}

void CLayoutDescriptionParser::AddEntries(const IXMLDOMNodeList& elements, HTREEITEM parent) const {
    for (const auto& element : elements) {
        auto* const entry =
            m_navigation->AddEntry(ReadId(element, u"./@assignedApplicationViewId"),
                                   CGlobalUtilities::GetNodeValue(element, u"./@label"), parent);
        if (!entry)
            continue;
        entry->tag = CGlobalUtilities::GetNodeValue(element, u"./@tag", u"0");
        AddEntries(element.selectNodes(u"./Entry"), entry->item);
    }
}

void CLayoutDescriptionParser::AddGenericView(const IXMLDOMNode& element) const {
    const int32_t viewId = ReadId(element, u"./@viewId");
    // The description spells it so.
    const bool autoSizeLabels =
        CConversions::to_bool(CGlobalUtilities::GetNodeValue(element, u"./@autoSizeLables"));

    auto view = std::make_unique<CGenericApplicationView>();
    if (!view->Create(m_parent))
        return;
    view->SetViewId(viewId);
    view->SetUIController(m_controller);
    SetWindowContextHelpId(view->Handle(), ReadId(element, u"./@helpContextId"));
    view->SetLayoutManager(CLayoutManagerFactory::CreateLayoutManager(
        CGlobalUtilities::GetNodeValue(element, u"./@layoutManager", u"DummyLayout"), view.get(),
        ReadDivider(element)));

    const LabelColumn column(autoSizeLabels ? WidestLabel(element) : CFdtControlBase::labelColumnWidth);
    for (const auto& child : element.childNodes())
        view->AddControl(CFdtControlFactory::Instance().CreateControl(child, view.get(), m_controller));
    if (auto* const layout = view->GetLayoutManager())
        layout->Arrange();

    m_controller->RemoveView(viewId);
    m_controller->RegisterView(viewId, std::move(view));
}
