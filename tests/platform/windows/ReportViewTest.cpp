/*
 * Checks a report view hosted in a plain window, first through its interface and then through the
 * Qt widgets beneath it. Both tests write a hundred paragraphs, more than a site 300 pixels high
 * can show, so the preview needs several pages and the text can be scrolled.
 */
#include "platform/windows/controls/ReportView.h"

#include "platform/windows/qt/Embedding.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"

#include <QApplication>
#include <QPrintPreviewWidget>
#include <QScrollBar>
#include <QTextBrowser>
#include <QTimer>

#include <gtest/gtest.h>

namespace {

TEST(ReportView, ThePreviewPaginatesTheDocumentAndOutlivesTheView) {
    const TestDesktop desktop;
    const HWND site = CreateWindowEx(desktop.Window(), {.rect = {0, 0, 400, 300}, .id = 1});
    HostComponent(site, CreateReportView);
    const auto view = GetDlgControl<IReportView>(desktop.Window(), 1);
    std::u16string html;
    for (int line = 0; line < 100; ++line)
        html += u"<p>Line</p>";
    view->WriteDocument(html);
    view->SetButtons({{u"Print", [&] { view->ShowPrintPreview(); }}});

    int pages = 0;
    QTimer user;
    // The click at the end does not return while the modal preview is open, so this timer acts
    // from inside the dialog's event loop. It has to be started before the click, and it skips
    // ticks that find no modal widget.
    QObject::connect(&user, &QTimer::timeout, [&] {
        QWidget* const dialog = QApplication::activeModalWidget();
        if (!dialog)
            return;
        // The site goes while the button's handler is still running, and the preview must be able
        // to paginate afterwards.
        DestroyWindow(site);
        auto* const preview = dialog->findChild<QPrintPreviewWidget*>();
        preview->updatePreview();
        pages = preview->pageCount();
        dialog->close();
    });
    user.start(1);
    User::Click(User::FindByText(site, u"Print"));
    EXPECT_GT(pages, 1);
}

TEST(ReportView, ANewDocumentLeavesTheUserWhereHeIsReading) {
    const TestDesktop desktop;
    const HWND site = CreateWindowEx(desktop.Window(), {.rect = {0, 0, 400, 300}, .id = 1});
    HostComponent(site, CreateReportView);
    const auto view = GetDlgControl<IReportView>(desktop.Window(), 1);
    ShowWindow(site, SW_SHOW);
    std::u16string html;
    for (int line = 0; line < 100; ++line)
        html += u"<p>Line</p>";
    view->WriteDocument(html);
    auto* const document = dynamic_cast<QTextBrowser*>(WidgetOf(User::Children(site).at(0)));
    ASSERT_TRUE(document);
    document->verticalScrollBar()->setValue(500);
    view->WriteDocument(html + u"<p>Last line</p>");
    EXPECT_EQ(document->verticalScrollBar()->value(), 500);
}

} // namespace
