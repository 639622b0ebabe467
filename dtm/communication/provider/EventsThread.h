// The thread on which the answers of the frame's channel arrive.
#pragma once

#include "dtm/communication/provider/ICommunicationEvents.h"
#include "platform/com/ComPtr.h"
#include "platform/fdt/IFdtCommunicationEvents.h"

#include <memory>

/// Hosts the sink, so that an answer needs neither the frame's thread nor the one that waits for it. The
/// thread shares nothing with its owner but what it holds itself: after Stop it serves the sink, to no
/// effect, until the frame has released it, and then ends. Safe on any thread.
class CEventsThread {
public:
    /// Waits until the thread has set up its sink or has failed to. Error: CreateThread.
    explicit CEventsThread(ICommunicationEvents& target);
    CEventsThread(const CEventsThread&) = delete;
    CEventsThread& operator=(const CEventsThread&) = delete;
    ~CEventsThread() { Stop(); }

    /// For the calling thread; empty when it could not be set up.
    ComPtr<IFdtCommunicationEvents> GetEventsSink() const;
    /// Waits, pumping, until no call of the target is in progress. It returns at once where that call could
    /// not end meanwhile: on the events thread, and inside a call that the events thread is making.
    void WaitUntilIdle(DWORD milliseconds) const;
    /// Detaches the target and waits until it is idle. Inside a call that the events thread is making, it
    /// keeps the target's owner alive instead; the calling thread releases that once the target is idle.
    void Stop(IUnknown* targetOwner = nullptr);

private:
    struct Shared;

    static void EventsThreadProc(const std::shared_ptr<Shared>& shared);

    const std::shared_ptr<Shared> m_shared;
    DWORD m_threadId = 0;
};
