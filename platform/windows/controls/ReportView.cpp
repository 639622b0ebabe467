/*
 * Puts a text browser and a centred row of push buttons into a site window, which it subclasses to
 * hear of new sizes and of clicks. WriteDocument only stores the HTML while the browser is hidden;
 * showing the browser loads it. Reading the text and printing work on a copy that includes HTML
 * still waiting, so neither depends on the document having been shown. Arrange places all the
 * children and runs after each change of the size or the buttons.
 */
#include "platform/windows/controls/ReportView.h"

#include "platform/windows/WindowHandler.h"
#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/Peer.h"

#include <QPointer>
#include <QPrintPreviewDialog>
#include <QPrinter>
#include <QRegularExpression>
#include <QScrollBar>
#include <QTextBrowser>

namespace Toolkit {
namespace {

/// The toolkit takes the width of a table or a cell from an attribute only, not from its style. A cell that
/// spans columns gets none, and takes the rest of its row.
QString WithWidthAttributes(QString html) {
    // Matches only where the style directly follows the tag name and begins with the width, so an
    // attribute in between, such as a column span, prevents it. A cell styled with a width of 80px
    // gets the attribute width="80" in front of its style, which stays.
    const QRegularExpression styledWidth(R"(<(table|td)( style="width: (\d+)px))");
    return html.replace(styledWidth, R"(<\1 width="\3"\2)");
}

/// Parses and lays out a document only once it is needed: most reports are replaced before anybody sees them.
class Document final : public QTextBrowser, public Peer {
public:
    Document()
        : Peer(static_cast<QWidget&>(*this)) {
        constexpr int Margin = 12;
        setFrameShape(QFrame::NoFrame);
        setContextMenuPolicy(Qt::NoContextMenu);
        setAcceptDrops(false);
        setOpenLinks(false);
        document()->setDocumentMargin(Margin);
    }

    void Write(const QString& html) {
        // Replaces HTML that is still waiting, which is then never parsed.
        m_pendingHtml = html;
        if (isVisible())
            Load();
    }

    void SetBackground(const QColor& color) {
        QPalette colors = palette();
        colors.setColor(QPalette::Base, color);
        setPalette(colors);
    }

    // Taken from a copy, so that asking for the text of a hidden document gives the latest one
    // without loading it.
    QString Text() const override { return Copy()->toPlainText(); }

    std::unique_ptr<QTextDocument> Copy() const {
        std::unique_ptr<QTextDocument> copy(document()->clone());
        if (m_pendingHtml)
            copy->setHtml(WithWidthAttributes(*m_pendingHtml));
        return copy;
    }

private:
    void Load() {
        // Empties the member, so that showing the window again does not parse the same HTML twice
        // and lose the selection.
        const auto html = std::exchange(m_pendingHtml, {});
        if (!html)
            return;
        const int position = verticalScrollBar()->value(); // where the user is reading
        setHtml(WithWidthAttributes(*html));
        // setHtml goes back to the top. If the new document is shorter, the scroll bar limits the
        // old position to its range.
        verticalScrollBar()->setValue(position);
    }

    void showEvent(QShowEvent* event) override {
        Load();
        QTextBrowser::showEvent(event);
    }

    std::optional<QString> m_pendingHtml;
};

class ReportView final : public IReportView, private CWindowHandler {
public:
    explicit ReportView(HWND site) {
        // From here on the messages of the site pass through ProcessWindowMessage, and Handle() is
        // the site, which Arrange needs.
        SubclassWindow(site);
        if (Peer* const parent = Peer::Find(site))
            m_document = (new Document)->Open(parent, {.style = WS_CHILD | WS_VISIBLE | WS_TABSTOP});
        Arrange();
    }

    void WriteDocument(std::u16string_view html) override {
        if (auto* const document = Find<Document>(m_document))
            document->Write(ToQt(html));
    }

    void SetButtons(std::vector<ReportButton> buttons) override {
        // The list is emptied before the windows go, so that a message that arrives while they are
        // destroyed finds no button.
        for (const auto& [window, onClick] : std::exchange(m_buttons, {}))
            DestroyWindow(window);
        for (auto& [caption, onClick] : buttons) {
            const WindowDescription description{.windowClass = WindowClass::Button,
                                                .text = caption,
                                                .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP};
            // Created without a place; Arrange gives it one once all the buttons are known,
            // because the row is centred as a whole.
            m_buttons.push_back({CreateWindowEx(Handle(), description), std::move(onClick)});
        }
        Arrange();
    }

    void SetBackgroundColor(COLORREF color) override {
        if (auto* const document = Find<Document>(m_document))
            document->SetBackground(ToQColor(color));
    }

    void ShowPrintPreview() override {
        const auto* const document = Find<Document>(m_document);
        if (!document)
            return;
        const Graveyard::Delay delay;
        // A copy, because the document may be replaced or destroyed while the preview is open.
        const std::unique_ptr<QTextDocument> copy = document->Copy();
        // Must outlive the preview, which keeps a pointer to it.
        QPrinter printer;
        // On the heap: it is deleted with a window of the frame that goes meanwhile.
        const QPointer<QPrintPreviewDialog> preview = new QPrintPreviewDialog(&printer, document->window());
        // Runs each time the preview needs its pages and again for printing. The reference to the
        // copy holds because exec returns before this scope ends.
        QObject::connect(preview, &QPrintPreviewDialog::paintRequested, preview,
                         [&copy](QPrinter* target) { copy->print(target); });
        preview->resize(PreviewSize);
        preview->exec();
        // If the preview went with its parent, the pointer is null by now and this does nothing.
        delete preview.data();
    }

private:
    static constexpr QSize PreviewSize{800, 700};
    static constexpr SIZE ButtonSize{75, 23};
    static constexpr LONG Gap = 8;

    struct Button {
        HWND window;
        std::function<void()> onClick;
    };

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& /*result*/) override {
        if (message == WM_SIZE)
            Arrange();
        if (message != WM_COMMAND || CommandCode(wParam) != BN_CLICKED)
            return false;
        // A click carries the window of its button in lParam.
        const auto clicked = std::ranges::find(m_buttons, std::bit_cast<HWND>(lParam), &Button::window);
        if (clicked != m_buttons.end())
            std::function(clicked->onClick)(); // a copy, because the handler may replace the buttons
        // The handler may have destroyed this view, so no member is used after its call. A click
        // of an unknown button counts as handled too.
        return true;
    }

    void Arrange() const {
        const RECT client = GetClientRect(Handle());
        // With buttons this is 23 + 2 * 8 = 39 pixels, a gap above and below them.
        const LONG rowHeight = m_buttons.empty() ? 0 : ButtonSize.cy + 2 * Gap;
        // In a site lower than the row the document shrinks to nothing, rather than to a negative
        // height.
        const LONG rowTop = std::max(client.bottom - rowHeight, 0);
        MoveWindow(m_document, {0, 0, client.right, rowTop});

        // There is one gap fewer than buttons: two take 2 * 83 - 8 = 158 pixels, and in a site 400
        // wide they start at 121. Without buttons the result is negative, but then the loop places
        // nothing.
        const LONG rowWidth = static_cast<LONG>(m_buttons.size()) * (ButtonSize.cx + Gap) - Gap;
        POINT place{std::max((client.right - rowWidth) / 2, 0), rowTop + Gap};
        for (const Button& button : m_buttons) {
            MoveWindow(button.window, MakeRect(place, ButtonSize));
            place.x += ButtonSize.cx + Gap;
        }
    }

    HWND m_document = nullptr;
    std::vector<Button> m_buttons;
};

} // namespace
} // namespace Toolkit

std::shared_ptr<IHostedComponent> CreateReportView(HWND site) {
    return std::make_shared<Toolkit::ReportView>(site);
}
