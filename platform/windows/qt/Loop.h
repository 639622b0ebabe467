// The joint between the thread's message queue and the toolkit's event loop.
#pragma once

#include "platform/threads/NativeLoop.h"

#include <QSocketNotifier>
#include <QTimer>

#include <optional>

namespace Toolkit {

/// Either side may be the one that loops. In the toolkit's own loops, a modal dialog's too, this object
/// dispatches the queue. In a wait of ours it only ends the round and the wait dispatches; otherwise an outer
/// wait could take what a nested one is waiting for.
class Loop final : public QObject, private INativeLoop {
public:
    Loop();
    ~Loop() override;

    /// The toolkit's main loop, until the queue is asked to quit.
    int Exec();

private:
    struct Wait {
        int loopLevel; ///< a dialog that is opened inside the wait runs on a higher one
        Input input;
    };

    void Wake() override;
    void Run(Clock::time_point until, Input input) override;
    void ReportException() noexcept override;
    bool eventFilter(QObject* receiver, QEvent* event) override;

    bool IsWaiting() const;
    void OnWoken();
    void Arm();

    const int m_descriptor; // an event counter that any thread may write to
    QSocketNotifier m_notifier;
    QTimer m_nextTick;
    std::optional<Wait> m_wait; // the innermost
    QuitRequest m_quit = QuitRequest::Leave;
};

} // namespace Toolkit
