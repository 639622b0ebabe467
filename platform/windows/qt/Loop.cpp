#include "platform/windows/qt/Loop.h"

#include "platform/windows/Guard.h"
#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/KeyFilter.h"

#include <QAbstractButton>
#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QKeyEvent>
#include <QScopedValueRollback>
#include <QThread>

#include <sys/eventfd.h>
#include <system_error>
#include <unistd.h>

namespace Toolkit {
namespace {

int OpenEventCounter() {
    const int descriptor = eventfd(1, EFD_NONBLOCK | EFD_CLOEXEC);
    if (descriptor < 0)
        throw std::system_error(errno, std::generic_category(), "eventfd");
    return descriptor;
}

void StartFor(QTimer& timer, Clock::time_point until) {
    if (until == Clock::time_point::max())
        return timer.stop();
    constexpr std::chrono::milliseconds Longest = std::chrono::hours(24); // the toolkit counts in an int
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(until - Clock::now());
    timer.setSingleShot(true);
    timer.setTimerType(Qt::PreciseTimer);
    timer.start(std::clamp(left, {}, Longest));
}

int LoopLevel() { return QThread::currentThread()->loopLevel(); }

} // namespace

Loop::Loop()
    : m_descriptor(OpenEventCounter())
    , m_notifier(m_descriptor, QSocketNotifier::Read) {
    connect(&m_notifier, &QSocketNotifier::activated, this, &Loop::OnWoken);
    // The timer only wakes: the toolkit would not fire it again while its own slot has a dialog open.
    connect(&m_nextTick, &QTimer::timeout, this, &Loop::Wake);
    connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this, &Loop::Arm);
    qApp->installEventFilter(this);
    AttachNativeLoop(this);
}

Loop::~Loop() {
    AttachNativeLoop(nullptr);
    m_notifier.setEnabled(false);
    close(m_descriptor);
}

int Loop::Exec() {
    const QScopedValueRollback takesQuit(m_quit, QuitRequest::Take);
    return QCoreApplication::exec();
}

void Loop::Wake() { eventfd_write(m_descriptor, 1); }

void Loop::ReportException() noexcept { LogStoppedException(); }

bool Loop::IsWaiting() const { return m_wait && m_wait->loopLevel == LoopLevel(); }

/// Whenever a loop of the toolkit is about to sleep, so also in a dialog that a handler has opened.
void Loop::Arm() {
    if (IsWaiting())
        return;
    Graveyard::Clear();
    const auto next = NextWork(m_quit);
    if (next <= Clock::now())
        Wake();
    else
        StartFor(m_nextTick, next);
}

void Loop::OnWoken() {
    eventfd_t count = 0;
    eventfd_read(m_descriptor, &count);
    if (m_wait) // ends the round of every wait, also of an outer one whose wake this was
        QAbstractEventDispatcher::instance()->interrupt();
    if (IsWaiting())
        return;
    // One message for each round, so that input and painting get their turns.
    Guarded([this] {
        const auto message = TakeMessage(m_quit);
        if (message && message->message == WM_QUIT)
            QCoreApplication::exit(static_cast<int>(message->wParam));
        else if (message)
            DispatchMessage(*message);
    });
    Arm();
}

void Loop::Run(Clock::time_point until, Input input) {
    const QScopedValueRollback<std::optional<Wait>> waiting(m_wait, Wait{LoopLevel(), input});
    Graveyard::Clear();
    if (until <= Clock::now())
        return QCoreApplication::processEvents();
    QTimer end;
    StartFor(end, until);
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

bool Loop::eventFilter(QObject* receiver, QEvent* event) {
    if (!m_wait || m_wait->input == Input::Deliver || !IsWaiting())
        return false;
    switch (event->type()) {
    case QEvent::Close:
        if (!event->spontaneous())
            return false;
        event->ignore();
        return true;
    case QEvent::MouseButtonRelease:
    case QEvent::KeyRelease:
        if (receiver->isWindowType() && event->type() == QEvent::MouseButtonRelease)
            return false; // the toolkit ends its mouse grab there and finds the widget
        if (auto* const button = qobject_cast<QAbstractButton*>(
                receiver->isWindowType() ? QApplication::focusWidget() : receiver))
            button->setDown(false);
        return true;
    case QEvent::KeyPress:
        KeyFilter::Lose(static_cast<QKeyEvent&>(*event));
        return true;
    case QEvent::ShortcutOverride:
    case QEvent::Shortcut:
    case QEvent::InputMethod:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::ContextMenu:
        return true;
    default:
        return false;
    }
}

} // namespace Toolkit
