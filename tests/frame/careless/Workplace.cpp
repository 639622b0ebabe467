#include "tests/frame/careless/Workplace.h"

#include "frame/host/Installation.h"
#include "tests/support/windows/User.h"

#include <QApplication>
#include <QComboBox>
#include <QFile>
#include <QFileDialog>
#include <QMenu>
#include <QTest>
#include <QTimer>

#include <gtest/gtest.h>

namespace {
constexpr WPARAM StallTimer = 1;
} // namespace

Workplace::Workplace(Host::FrameVersion version, Journal& journal, Tally& tally)
    : m_version(version)
    , m_journal(journal)
    , m_tally(tally)
    , m_plant(Host::InstalledTransmitter())
    , m_watch(m_plant, journal, tally) {
    ShowWindow(m_desktop.Window(), SW_HIDE); // or it would get the keys after each dialog
    m_desktop.AnswerSaveDialog([this] { return m_folder.Path() / "export.csv"; });
    m_watch.isWizardRunning = [this] { return m_window && Look().Button(u"Next") && Look().IsTreeLocked(); };
    Create();
    qApp->installEventFilter(this);
}

Workplace::~Workplace() {
    m_window.reset();
    Wait(1000);
}

void Workplace::Start() {
    m_window.reset();
    m_stalled = false;
    m_messagesRead.clear();
    m_file.emplace(m_folder.File(u"Transmitter.dtm"));
    m_window.emplace(
        Host::FrameSettings{.schemaFolder = Host::SchemaFolder(), .version = m_version, .inspects = true},
        *m_file, m_plant);
    EXPECT_FALSE(m_file->IsProtected()) << "The stream does not load";
    m_window->onViolation = [](std::u16string_view what) { ADD_FAILURE() << ToUtf8(what); };
    m_window->resize(1340, 728);
    m_window->show();
    Wait(0);
    m_window->Start();
    Wait(0);
}

bool Workplace::Quit() {
    if (!m_window->close())
        return false;
    EXPECT_FALSE(Frame().Dtm()) << "The DTM is not released";
    m_watch.Judge(Situation());
    return true;
}

void Workplace::Wait(DWORD milliseconds) {
    m_clock.Turn(milliseconds);
    User::Settle();
}

void Workplace::Click(const QWidget& widget) { Click(widget.mapTo(&*m_window, widget.rect().center())); }

void Workplace::Click(QPoint inWindow) {
    QTest::mouseClick(m_window->windowHandle(), Qt::LeftButton, {}, inWindow);
    Wait(0);
}

void Workplace::Choose(const QString& list, const QString& entry) {
    Look().Named<QComboBox>(list).setCurrentText(entry);
    m_watch.Observe(Situation());
}

void Workplace::StallChannel(DWORD milliseconds) {
    Frame().Channel().SetStalled(m_stalled = true);
    SetTimer(Handle(), StallTimer, milliseconds);
    m_watch.Observe(Situation());
}

bool Workplace::ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) {
    if (message != WM_TIMER)
        return false;
    KillTimer(Handle(), StallTimer);
    if (std::exchange(m_stalled, false) && m_window)
        Frame().Channel().SetStalled(false);
    return true;
}

void Workplace::RepairLine() {
    Frame().Channel().SetStalled(m_stalled = false);
    Choose("Trouble", "None");
    m_watch.Repair();
}

void Workplace::ApplyPressure(double pascals) {
    m_plant.Transmitter().State().sensor.SetDamping(0);
    m_plant.Transmitter().Expose({.mean = pascals, .swing = 0});
}

// Checks

LineWatch::Situation Workplace::Situation() {
    return {.onlineControlIsOpen = Look().TabOf(Host::Application::OnlineParameterize) >= 0,
            .connectionIsLost = Frame().HasChannel() && !Frame().IsOnline(),
            .channelIsStalled = m_stalled,
            .isDisconnected = !Frame().HasChannel()};
}

void Workplace::CheckAfterStep() {
    ReadMessages();
    ExpectNoTextKey(*m_window);
    for (const std::string& exception : m_desktop.TakeStoppedExceptions())
        ADD_FAILURE() << "An exception left a window's handler: " << exception;
    m_watch.Judge(Situation());
    CountExport();
}

/// The list counts the repeats of its last message in that line.
void Workplace::ReadMessages() {
    const QStringList messages = Look().Messages();
    for (qsizetype row = std::max<qsizetype>(m_messagesRead.size() - 1, 0); row < messages.size(); ++row) {
        if (messages[row] != m_messagesRead.value(row)) {
            m_journal.Note("  message: " + messages[row].toStdString());
            LookForWarning(messages[row]);
        }
    }
    m_messagesRead = messages;
}

void Workplace::LookForWarning(const QString& text) {
    for (const char* const warning :
         {"may still be fixed", "not confirmed a command", "Command 40", "Number 40"})
        if (text.contains(warning))
            m_watch.NoteWarning();
}

void Workplace::ExpectNoTextKey(const QWidget& widget) {
    for (const QString& text : Screen::TextsIn(widget).filter("##"))
        ADD_FAILURE() << "A text key shows: " << text.toStdString();
}

void Workplace::CountExport() {
    QFile file(m_folder.Path() / "export.csv");
    if (!file.open(QFile::ReadOnly))
        return;
    const QByteArray text = file.readAll().replace('\0', ""); // UTF-16
    ++m_tally[text.startsWith("Time,") && text.count('\n') > 1 ? "trend exported" : "other exports"];
    file.remove();
}

// Dialogs

bool Workplace::eventFilter(QObject* watched, QEvent* event) {
    auto* const widget = qobject_cast<QWidget*>(watched);
    if (!widget || !widget->isWindow() || event->spontaneous())
        return false;
    // The screen without a display has no window manager that would do this.
    if (event->type() == QEvent::Hide)
        QTimer::singleShot(0, this, [this] {
            if (m_window && !QApplication::activeModalWidget())
                m_window->activateWindow();
        });
    if (event->type() != QEvent::Show)
        return false;
    if (qobject_cast<QMenu*>(widget))
        QTimer::singleShot(0, widget, &QWidget::close);
    else if (auto* const dialog = qobject_cast<QDialog*>(widget);
             dialog && !qobject_cast<QFileDialog*>(dialog) && !qobject_cast<QFileDialog*>(dialog->parent()))
        QTimer::singleShot(0, dialog, [this, dialog] { Attend(*dialog); });
    return false;
}

void Workplace::Attend(QDialog& dialog) {
    if (QApplication::activeModalWidget() != &dialog && dialog.isModal()) // another has opened above it
        return QTimer::singleShot(0, &dialog, [this, &dialog] { Attend(dialog); });
    ExpectNoTextKey(dialog);
    LookForWarning(dialog.property("text").toString());
    onDialog(dialog);
}
