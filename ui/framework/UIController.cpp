#include "ui/framework/UIController.h"

#include "platform/fdt/NotificationKind.h"
#include "platform/windows/controls/Splitter.h"
#include "ui/framework/IUIEditModel.h"
#include "ui/framework/KeyboardNavigator.h"
#include "ui/framework/areas/IActionArea.h"
#include "ui/framework/areas/IIdentificationArea.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/areas/IStatusArea.h"
#include "ui/framework/areas/IToolbarArea.h"
#include "ui/framework/events/ViewActivatedEvent.h"
#include "ui/framework/events/ViewRequestEvent.h"
#include "ui/framework/layouts/ILayoutParser.h"
#include "ui/framework/utilities/AutoFlag.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/framework/views/IApplicationView.h"

#include <ranges>

/// While one exists, code of a view or of one of its controls may be on the stack, so neither a view nor
/// the controller's owner is deleted.
class CUIController::Dispatch {
public:
    explicit Dispatch(CUIController& controller)
        : m_depth(controller.m_dispatchDepth)
        , m_owner(controller.m_owner) {
        ++m_depth;
    }
    Dispatch(const Dispatch&) = delete;
    Dispatch& operator=(const Dispatch&) = delete;
    ~Dispatch() {
        --m_depth;
        // The control that raised the event still has to read the answer, so the message loop gets the last
        // reference.
        if (HoldsLastReference())
            Guarded([&] { PostCall(GetCurrentThreadId(), [owner = std::move(m_owner)] {}); });
    }

private:
    bool HoldsLastReference() const {
        IUnknown* const owner = m_owner.Get();
        if (!owner)
            return false;
        owner->AddRef();
        return owner->Release() == 1;
    }

    int& m_depth;
    ComPtr<IUnknown> m_owner;
};

CUIController::CUIController() = default;

CUIController::~CUIController() { RemoveAllViews(); }

bool CUIController::FireEvent(CUIEventBase& event) {
    const Dispatch dispatch(*this);
    const CAutoFlag inEvent(m_inEvent);
    return m_editModel && m_editModel->OnUIEvent(event);
}

void CUIController::HelpRequested(int32_t viewId, uint32_t helpContextId) {
    if (m_editModel)
        m_editModel->HelpRequested(viewId, helpContextId);
}

void CUIController::ViewStateChanged(int32_t viewId) {
    if (m_navigationArea)
        m_navigationArea->RefreshViewState(viewId);
    if (m_editModel)
        m_editModel->ViewStateChanged(viewId);
}

void CUIController::OnNotify(int32_t kind, std::u16string_view text) {
    if (m_dispatchDepth == 0)
        m_retiredViews.clear();
    const Dispatch dispatch(*this);

    if (kind == DTMInfoChanged)
        ReadDtmInfo(text);

    // Each pointer is read when its turn comes: the edit model may have shut the control down by then.
    const auto update = [&](IInternalUpdateUI* part) {
        if (part)
            part->Update(kind, text);
    };
    update(m_actionArea);
    update(m_editModel);
    update(m_identificationArea);
    update(m_statusArea);
    update(m_toolbarArea);

    for (const int32_t viewId : m_notifyAllViews ? ViewIds() : std::vector{m_activeViewId})
        if (auto* view = FindView(viewId))
            Guarded([&] { view->OnNotify(kind, text); });
}

void CUIController::ReadDtmInfo(std::u16string_view dtmInfo) {
    const auto info = CGlobalUtilities::LoadXMLFromString(dtmInfo);
    if (const auto enabled = CGlobalUtilities::GetNodeValue(info, u"//@isPrivateDialogEnabled");
        !enabled.empty())
        m_privateDialogEnabled = enabled == u"1";
    if (const auto userLevel = CGlobalUtilities::GetNodeValue(info, u"//@userLevel"); !userLevel.empty())
        SetUserLevel(userLevel);
}

void CUIController::Shutdown() {
    if (m_keyboardNavigator)
        m_keyboardNavigator->UnregisterArea(KeyboardArea::ActiveView);

    while (!m_views.empty()) {
        auto view = std::move(m_views.extract(m_views.begin()).mapped());
        Guarded([&] {
            if (view->IsActive())
                view->Deactivate();
        });
        Guarded([&] { DestroyView(std::move(view)); });
    }
    if (m_dispatchDepth == 0)
        m_retiredViews.clear();

    m_splitter = nullptr;
    m_actionArea = nullptr;
    m_identificationArea = nullptr;
    m_statusArea = nullptr;
    m_toolbarArea = nullptr;
    m_editModel = nullptr;
}

bool CUIController::RegisterView(int32_t viewId, std::unique_ptr<IApplicationView>&& view) {
    return view && m_views.try_emplace(viewId, std::move(view)).second;
}

IApplicationView* CUIController::FindView(int32_t viewId) const {
    const auto found = m_views.find(viewId);
    return found == m_views.end() ? nullptr : found->second.get();
}

IApplicationView* CUIController::FindViewByWindow(HWND window) const {
    IApplicationView* found = nullptr;
    for (const auto& [viewId, view] : m_views)
        if (view->GetHwnd() == window)
            found = view.get();
    return found;
}

std::vector<int32_t> CUIController::ViewIds() const {
    const auto ids = std::views::keys(m_views);
    return {ids.begin(), ids.end()};
}

void CUIController::RemoveView(int32_t viewId) {
    if (auto entry = m_views.extract(viewId))
        DestroyView(std::move(entry.mapped()));
}

void CUIController::RemoveAllViews() {
    while (!m_views.empty())
        RemoveView(m_views.begin()->first);
}

void CUIController::DestroyView(std::unique_ptr<IApplicationView> view) {
    if (!view)
        return;
    DestroyWindow(view->GetHwnd());
    if (m_dispatchDepth > 0)
        m_retiredViews.push_back(std::move(view));
}

void CUIController::ActivateView(int32_t viewId) {
    if (!m_splitter)
        return;
    const Dispatch dispatch(*this);
    if (!FindView(viewId) && m_editModel) {
        CViewRequestEvent request(viewId);
        m_editModel->OnUIEvent(request);
    }
    auto* view = FindView(viewId);
    if (!view)
        return;

    const CSplitterWindow splitter(m_splitter);
    if (const HWND shown = splitter.GetSplitterPane(SPLIT_PANE_RIGHT); IsWindow(shown)) {
        if (auto* previous = FindViewByWindow(shown))
            previous->Deactivate();
        ShowWindow(shown, SW_HIDE);
    }

    const HWND window = view->GetHwnd();
    if (!IsWindow(window))
        return;
    splitter.SetSplitterPane(SPLIT_PANE_RIGHT, window);
    ShowWindow(window, SW_SHOW);
    if (m_keyboardNavigator)
        m_keyboardNavigator->RegisterArea(KeyboardArea::ActiveView, window);
    m_activeViewId = viewId;
    view->Activate();
    CViewActivatedEvent activated(m_activeViewId);
    FireEvent(activated);
}

void CUIController::UpdateView(int32_t viewId, std::u16string_view viewData) {
    if (auto* view = FindView(viewId))
        view->UpdateFromXml(viewData);
}

void CUIController::RefreshViews() {
    for (const int32_t viewId : ViewIds())
        if (auto* view = FindView(viewId))
            view->RefreshEnabled();
}

void CUIController::ParseLayout(std::u16string_view layoutDescription) {
    if (layoutDescription.empty() || !m_navigationArea || !m_splitter || !m_layoutParser)
        return;
    m_layoutParser->Init(m_splitter, this, m_navigationArea);
    m_layoutParser->Parse(layoutDescription);
}

void CUIController::HideActionArea(bool hide) {
    if (!m_actionArea)
        return;
    ShowWindow(m_actionArea->GetHwnd(), hide ? SW_HIDE : SW_SHOW);
    m_actionArea->SetVisible(!hide);
    RequestLayout();
}

void CUIController::HideToolbar(bool hide) {
    if (!m_toolbarArea)
        return;
    m_toolbarArea->SetVisible(!hide);
    RequestLayout();
}

void CUIController::RequestLayout() const {
    if (const HWND control = GetParent(m_splitter))
        PostMessage(control, WM_SIZE);
}

void CUIController::HideNavigation(bool hide) {
    if (m_editModel)
        CSplitterWindow(m_splitter).SetSinglePaneMode(hide ? SPLIT_PANE_RIGHT : SPLIT_PANE_NONE);
}

bool CUIController::IsNavigationHidden() const {
    return CSplitterWindow(m_splitter).GetSinglePaneMode() == SPLIT_PANE_RIGHT;
}

bool CUIController::IsEditable() const { return !m_editModel || m_editModel->IsEditable(); }

void CUIController::SetUserLevel(std::u16string_view userLevel) {
    if (userLevel == m_userLevel)
        return;
    m_userLevel = userLevel;
    RefreshViews();
}
