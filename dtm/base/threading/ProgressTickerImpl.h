// The progress ticker of the DTM.
#pragma once

#include "dtm/base/threading/ProgressTicker.h"
#include "platform/threads/CriticalSection.h"
#include "platform/threads/Wait.h"

// Holds the run, the receiver and the events that the caller's threads share with the worker
// thread. The lock covers the state and the receiver; m_run is handed over by m_start instead.
// Neither copying nor moving is possible, because the thread keeps a pointer to the object.
class CProgressTickerImpl final : public CProgressTicker {
public:
    CProgressTickerImpl() = default;
    CProgressTickerImpl(const CProgressTickerImpl&) = delete;
    CProgressTickerImpl& operator=(const CProgressTickerImpl&) = delete;
    ~CProgressTickerImpl() override;

    bool Start(IDTMNotification& receiver, std::function<void()> completed, ProgressDisplay display) override;
    void Terminate() override;
    bool RunProgress(uint32_t interval, int32_t percentStep, std::u16string text) override;
    bool RunTimedProgress(uint32_t interval, uint32_t duration, std::u16string text) override;
    State StopProgress(Wait wait) override;
    State GetState() const override;

private:
    // Interval and duration are in milliseconds; percentStep matters for a stepwise run, duration
    // for a timed one.
    struct Run {
        State kind = State::Ready;
        DWORD interval = 0;
        int32_t percentStep = 0;
        DWORD duration = 0;
        std::u16string text;
    };
    struct Receiver {
        IDTMNotification* notification = nullptr;
        std::function<void()> completed;
        ProgressDisplay display = ProgressDisplay::Show;
    };

    bool Begin(Run run);
    // The body of the thread; returns once m_quit is set.
    void Work();
    void RunSteps();
    void RunTime();
    /// False when the run is to stop.
    bool WaitForTick(DWORD milliseconds);
    void Report(int32_t percent, ProgressDisplay display = ProgressDisplay::Show) const;
    Receiver CurrentReceiver() const;

    Event m_start{Event::Reset::Auto};
    // Reset by the wait that sees it, so one request ends one run.
    Event m_stop{Event::Reset::Auto};
    // Stays set, so that it ends first the run and then the loop in Work.
    Event m_quit{Event::Reset::Manual};
    // Set while no run is active, initially too.
    Event m_idle{Event::Reset::Manual, true};
    std::shared_ptr<Thread> m_thread;
    Run m_run; // written only while no run is active

    mutable CriticalSection m_lock; // guards what follows
    State m_state = State::NotStarted;
    Receiver m_receiver;
};
