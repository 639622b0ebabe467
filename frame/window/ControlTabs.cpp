#include "frame/window/ControlTabs.h"

#include "frame/host/Documents.h"
#include "platform/com/Classes.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/qt/Embedding.h"

#include <QPainter>
#include <QTabBar>
#include <QToolButton>

#include <algorithm>

ControlTabs::ControlTabs() {
    setMinimumSize(640, 380);
    // A click on a tab takes the focus, so that a field which the user was typing in sends its value.
    tabBar()->setFocusPolicy(Qt::StrongFocus);
}

bool ControlTabs::Open(const Host::Frame& frame, const Host::Function& function) {
    const std::u16string functionCall = Host::FunctionCallDocument(function.id);
    const std::u16string progId = frame.GetControlProgId(functionCall);
    if (progId.empty())
        return false;

    const auto hosted = std::make_shared<Hosted>();
    hosted->entry = {function.application, GuidToText(UuidCreate())};
    hosted->control = CreateInstance<IDtmActiveXControl>(progId);
    hosted->site = CreateTopLevelWindow(function.label, {width(), height()});
    m_hosted.push_back(hosted);
    AddTab(hosted->site, QString::fromStdU16String(function.label));

    VARIANT_BOOL started = VARIANT_FALSE;
    try {
        hosted->host.emplace(hosted->site, hosted->control.As<IUnknown>());
        CheckError(hosted->control->Init(Bstr(hosted->entry.invokeId).Get(), Bstr(functionCall).Get(),
                                         frame.Dtm().Get(), &started));
    } catch (...) {
        Remove(hosted->entry.invokeId);
        throw;
    }
    if (started == VARIANT_FALSE && !Close(hosted->entry.invokeId))
        Remove(hosted->entry.invokeId);
    return started == VARIANT_TRUE;
}

void ControlTabs::AddTab(HWND site, const QString& label) {
    auto* const closeButton = new QToolButton;
    closeButton->setText("×");
    closeButton->setAccessibleName("Close " + label);
    closeButton->setToolTip("Close");
    closeButton->setAutoRaise(true);
    closeButton->setFixedSize(18, 18);
    closeButton->setFocusPolicy(Qt::ClickFocus);
    // Queued: the button goes with its tab, which must not happen inside its own click.
    connect(
        closeButton, &QToolButton::clicked, this,
        [this, site] {
            if (IsWindow(site))
                Q_EMIT tabCloseRequested(indexOf(WidgetOf(site)));
        },
        Qt::QueuedConnection);

    const int tab = addTab(WidgetOf(site), label);
    tabBar()->setTabButton(tab, QTabBar::RightSide, closeButton);
    setCurrentIndex(tab);
    ShowWindow(site, SW_SHOW);
}

bool ControlTabs::Close(std::u16string_view invokeId) {
    const auto hosted = Find(invokeId);
    if (!hosted)
        return true;
    if (std::exchange(hosted->closing, true))
        return false;
    VARIANT_BOOL released = VARIANT_FALSE;
    const HRESULT result = hosted->control->PrepareToRelease(&released);
    hosted->closing = false;
    // A control that fails to answer must not keep the program open for ever.
    if (SUCCEEDED(result) && released == VARIANT_FALSE)
        return false;
    Remove(invokeId);
    return true;
}

void ControlTabs::Remove(std::u16string_view invokeId) {
    const auto hosted = Find(invokeId);
    if (!hosted)
        return;
    std::erase(m_hosted, hosted);
    hosted->host.reset();
    removeTab(indexOf(WidgetOf(hosted->site)));
    DestroyWindow(hosted->site);
    update();
}

void ControlTabs::Show(std::u16string_view invokeId) {
    if (const auto hosted = Find(invokeId))
        setCurrentWidget(WidgetOf(hosted->site));
}

std::vector<ControlTabs::Entry> ControlTabs::Entries() const {
    std::vector<Entry> entries;
    std::ranges::transform(m_hosted, std::back_inserter(entries), &Hosted::entry);
    return entries;
}

HWND ControlTabs::CurrentSite() const {
    for (const auto& hosted : m_hosted)
        if (WidgetOf(hosted->site) == currentWidget())
            return hosted->site;
    return nullptr;
}

std::shared_ptr<ControlTabs::Hosted> ControlTabs::Find(std::u16string_view invokeId) const {
    const auto found = std::ranges::find_if(
        m_hosted, [&](const auto& hosted) { return hosted->entry.invokeId == invokeId; });
    return found == m_hosted.end() ? nullptr : *found;
}

/// A control has a tab order of its own, which the toolkit does not know.
bool ControlTabs::EnterControl() {
    const HWND first = GetNextDlgTabItem(CurrentSite(), nullptr, TabDirection::Forward);
    SetFocus(first);
    return first;
}

bool ControlTabs::focusNextPrevChild(bool next) {
    return (next && tabBar()->hasFocus() && EnterControl()) || QTabWidget::focusNextPrevChild(next);
}

void ControlTabs::paintEvent(QPaintEvent* event) {
    QTabWidget::paintEvent(event);
    if (count() > 0)
        return;
    QPainter painter(this);
    painter.setPen(QColor(0x6B, 0x74, 0x80));
    painter.drawText(rect(), Qt::AlignCenter,
                     "“Offline parameters” opens the configuration that is kept on this computer.\n\n"
                     "“Online parameters” works on the connected transmitter itself: live values, status and "
                     "calibration.");
}
