// A hosted component that shows a formatted document above a row of buttons, and prints it.
#pragma once

#include "platform/windows/HostedComponent.h"
#include "platform/windows/drawing/Color.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct ReportButton {
    std::u16string caption;
    /// May replace the buttons or destroy the view.
    std::function<void()> onClick;
};

/// The view fills its site and follows its size. The document and the buttons are child windows of the site;
/// the window text of the document is what it shows, without markup.
struct IReportView : IHostedComponent {
    /// Replaces the document. The view knows text, tables and colours; it runs no script and follows no link.
    virtual void WriteDocument(std::u16string_view html) = 0;
    /// Replaces the buttons. Without any, the document takes the whole site.
    virtual void SetButtons(std::vector<ReportButton> buttons) = 0;
    /// White at first.
    virtual void SetBackgroundColor(COLORREF color) = 0;
    /// Shows the document without the buttons in a modal preview, from which the user can print it. Messages
    /// are dispatched meanwhile: afterwards the caller must check that its window still exists.
    virtual void ShowPrintPreview() = 0;
};

/// The ComponentFactory, for Item::Hosted and HostComponent.
std::shared_ptr<IHostedComponent> CreateReportView(HWND site);
