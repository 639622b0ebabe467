// A tab control whose pages are views.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/views/IApplicationView.h"
#include "ui/framework/views/ITabChangedHandler.h"

#include <vector>

/// Owns its pages and shows one at a time. Their windows are its siblings, so it stands at its parent's top
/// left corner; the parent reflects notifications.
class CTabbedControl final : public CWindowHandler {
public:
    explicit CTabbedControl(ITabChangedHandler& handler)
        : m_handler(handler) {}

    /// The first page is shown at once. False, and the caller still has the page, when no tab can be added.
    bool AddPage(std::u16string_view label, std::unique_ptr<IApplicationView>&& page);
    /// Null without pages.
    IApplicationView* GetCurrentPage() const { return m_currentPage; }
    const std::vector<std::unique_ptr<IApplicationView>>& GetPages() const { return m_pages; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void SelectPage(int index);
    /// The client rectangle without the tabs and the frame.
    RECT GetDisplayRect() const;
    void PlaceCurrentPage() const;

    ITabChangedHandler& m_handler;
    std::vector<std::unique_ptr<IApplicationView>> m_pages;
    IApplicationView* m_currentPage = nullptr;
};
