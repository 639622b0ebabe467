/*
 * Runs progress reports on a thread of its own and lets callers begin, stop and end them through
 * events. A run is described in m_run, started by m_start and carried out by Work, which reports
 * 0, then the ticks of RunSteps or RunTime, then 100. The state and m_idle tell callers when it is
 * over. Start must come before a run, and Terminate makes the ticker startable again.
 */
#include "dtm/base/threading/ProgressTickerImpl.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "platform/com/Apartment.h"
#include "platform/threads/Clock.h"

#include <algorithm>
#include <cmath>
#include <utility>

std::unique_ptr<CProgressTicker> CreateProgressTicker() { return std::make_unique<CProgressTickerImpl>(); }

// The thread works on this object, so it has to end before the members are destroyed.
CProgressTickerImpl::~CProgressTickerImpl() { Terminate(); }

// A second call while the thread exists replaces the receiver and keeps the thread; the next
// report goes to the new receiver.
bool CProgressTickerImpl::Start(IDTMNotification& receiver, std::function<void()> completed,
                                ProgressDisplay display) {
    const CAutoLock lock(m_lock);
    m_receiver = {&receiver, std::move(completed), display};
    if (m_state != State::NotStarted)
        return true;
    m_thread = Threading::BeginThread([this] { Work(); });
    if (m_thread)
        m_state = State::Ready;
    return m_thread != nullptr;
}

void CProgressTickerImpl::Terminate() {
    if (GetState() == State::NotStarted)
        return;
    m_quit.Set();
    // This copy keeps the thread object alive if a dispatched message calls Terminate and resets
    // m_thread.
    const std::shared_ptr<Thread> thread = m_thread;
    WaitPumpingMessages(*thread, INFINITE);
    const CAutoLock lock(m_lock);
    if (m_thread != thread) // a message dispatched meanwhile has terminated the ticker too
        return;
    m_thread.reset();
    m_state = State::NotStarted;
    // m_quit is a manual-reset event: left set, it would end the next thread at once.
    m_quit.Clear();
    m_start.Clear(); // the thread may have ended before a run that was asked for
    // Begin may have cleared this for a run that was not carried out; a StopProgress waiting for
    // it would hang.
    m_idle.Set();
}

bool CProgressTickerImpl::RunProgress(uint32_t interval, int32_t percentStep, std::u16string text) {
    if (GetState() == State::NotStarted)
        throw CBaseException(ErrorCode::NotInitialized);
    if (percentStep < 0 || percentStep > 100)
        throw CBaseException(ErrorCode::InvalidArgument,
                             u"dwPercentStep=" + CConversions::long_to_string(percentStep));
    return Begin({.kind = State::StepwiseRun,
                  .interval = interval,
                  .percentStep = percentStep,
                  .text = std::move(text)});
}

bool CProgressTickerImpl::RunTimedProgress(uint32_t interval, uint32_t duration, std::u16string text) {
    if (GetState() == State::NotStarted)
        throw CBaseException(ErrorCode::NotInitialized);
    if (duration == INFINITE)
        return false;
    return Begin(
        {.kind = State::TimedRun, .interval = interval, .duration = duration, .text = std::move(text)});
}

bool CProgressTickerImpl::Begin(Run run) {
    const CAutoLock lock(m_lock);
    if (m_state != State::Ready)
        return false;
    m_state = run.kind;
    m_run = std::move(run);
    m_idle.Clear();
    m_stop.Clear(); // a request that came too late for the last run is not meant for this one
    // Work reads m_run without the lock, so the run must be complete before this.
    m_start.Set();
    return true;
}

CProgressTicker::State CProgressTickerImpl::StopProgress(Wait wait) {
    {
        const CAutoLock lock(m_lock);
        if (m_state == State::NotStarted || m_state == State::Ready)
            return m_state;
        m_stop.Set();
    }
    // The lock is released by now, because the worker needs it to report and to become Ready.
    if (wait == Wait::PumpingMessages)
        WaitPumpingMessages(m_idle, INFINITE);
    else
        WaitForSingleObject(m_idle, INFINITE);
    return GetState();
}

CProgressTicker::State CProgressTickerImpl::GetState() const {
    const CAutoLock lock(m_lock);
    return m_state;
}

void CProgressTickerImpl::Work() {
    const ComScope objects;
    const Waitable* const requests[] = {&m_quit, &m_start};
    // With both events set the lower index wins, so quitting takes precedence over a new run.
    while (WaitForMultipleObjects(requests, false, INFINITE) == WAIT_OBJECT_0 + 1) {
        LogErrors([this] {
            Report(0);
            if (m_run.kind == State::TimedRun)
                RunTime();
            else
                RunSteps();
        });
        // Logged separately, so that the display is closed even if the run threw.
        LogErrors([this] { Report(100, ProgressDisplay::Close); });
        const CAutoLock lock(m_lock);
        m_state = State::Ready;
        m_idle.Set();
    }
}

void CProgressTickerImpl::RunSteps() {
    int32_t percent = 0;
    while (WaitForTick(m_run.interval)) {
        if (percent == 100)
            percent = 0;
        // A step of 40 gives 40, 80, 100, 40: the sum is capped, and 0 is not reported again.
        percent = std::min(percent + m_run.percentStep, 100);
        Report(percent);
    }
}

void CProgressTickerImpl::RunTime() {
    const DWORD start = GetTickCount();
    DWORD elapsed = 0;
    while (elapsed < m_run.duration) {
        if (elapsed > 0)
            Report(static_cast<int32_t>(std::lround(elapsed * 100.0 / m_run.duration)));
        // The last wait is shortened to what is left: duration 1000 and interval 300 wait 300,
        // 300, 300 and about 100.
        if (!WaitForTick(std::min(m_run.interval, m_run.duration - elapsed)))
            return;
        // Unsigned subtraction survives the wrap of the tick count: from 0xFFFFFF00 to 0x100 is
        // 512 ms.
        elapsed = GetTickCount() - start;
    }
    // The run still counts as active here, so the callback cannot begin another one and must not
    // wait for this one to end.
    if (const auto completed = CurrentReceiver().completed)
        completed();
}

bool CProgressTickerImpl::WaitForTick(DWORD milliseconds) {
    const Waitable* const requests[] = {&m_quit, &m_stop};
    return WaitForMultipleObjects(requests, false, milliseconds) == WAIT_TIMEOUT;
}

void CProgressTickerImpl::Report(int32_t percent, ProgressDisplay display) const {
    // Works on a copy, so the receiver is called without the lock held.
    const Receiver receiver = CurrentReceiver();
    receiver.notification->SignalProgress(
        m_run.text, percent, receiver.display == ProgressDisplay::Show ? display : ProgressDisplay::Close);
}

CProgressTickerImpl::Receiver CProgressTickerImpl::CurrentReceiver() const {
    const CAutoLock lock(m_lock);
    return m_receiver;
}
