/*
 * Starts a thread with its own COM apartment, registers the sink there and hands it to other
 * threads through the global interface table. Constructor and thread meet at the ready event; once
 * the target is attached, calls reach it until Stop sets it to null. Thread and owner both hold
 * the shared state, so either may end first.
 */
#include "dtm/communication/provider/EventsThread.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/threading/GIT.h"
#include "dtm/communication/provider/CommunicationEventsProxy.h"
#include "platform/com/Apartment.h"
#include "platform/threads/Messages.h"

namespace {
constexpr DWORD StartTimeout = 10000;
} // namespace

struct CEventsThread::Shared : CCommunicationEventsProxy::Link {
    Event ready{Event::Reset::Manual};
    /// Of the sink in the global interface table; 0 without one.
    std::atomic<DWORD> cookie = 0;
    /// Set by Stop before it posts the quit request. Only the thread that stopped may release the owner.
    ComPtr<IUnknown> keptOwner;
    DWORD ownerThread = 0;
};

CEventsThread::CEventsThread(ICommunicationEvents& target)
    : m_shared(std::make_shared<Shared>()) {
    const auto thread = Threading::BeginThread([shared = m_shared] { EventsThreadProc(shared); });
    if (!thread)
        throw CBaseException(ErrorCode::CreateThread);
    m_threadId = thread->Id();
    // Without pumping: the frame could change the channel meanwhile, and the thread needs nobody to start.
    if (WaitForSingleObject(m_shared->ready, StartTimeout) != WAIT_OBJECT_0) {
        // The destructor does not run when the constructor throws, so the thread is told to quit
        // here. No target is attached yet, so Stop does not wait.
        Stop();
        throw CBaseException(ErrorCode::CreateThread);
    }
    m_shared->target = &target;
}

void CEventsThread::EventsThreadProc(const std::shared_ptr<Shared>& shared) {
    const ComScope apartment;
    const DWORD cookie = LogErrors(DWORD{0}, [&] {
        return GetGIT().RegisterInterface<IFdtCommunicationEvents>(
            MakeObject<CCommunicationEventsProxy>(shared).Get());
    });
    shared->cookie = cookie;
    shared->ready.Set();
    if (cookie == 0)
        return;

    for (MSG message; GetMessage(message);)
        DispatchMessage(message);

    // The message loop has ended, so the call during which Stop ran is over and the owner can be
    // released, on its own thread.
    if (shared->keptOwner)
        PostCall(shared->ownerThread, [shared] { shared->keptOwner = {}; });
    GetGIT().RevokeInterface(cookie);
    // Revoking gives up only the table's reference. While the frame holds another, its calls still
    // need a thread that serves messages.
    WaitPumpingMessages(shared->released, INFINITE);
}

ComPtr<IFdtCommunicationEvents> CEventsThread::GetEventsSink() const {
    return GetGIT().GetInterface<IFdtCommunicationEvents>(m_shared->cookie);
}

void CEventsThread::WaitUntilIdle(DWORD milliseconds) const {
    if (GetCurrentThreadId() != m_threadId && !IsServingCallFrom(m_threadId))
        WaitPumpingMessages(m_shared->idle, milliseconds);
}

void CEventsThread::Stop(IUnknown* targetOwner) {
    // The exchange lets only the first Stop see the target: a later one from the destructor
    // neither waits nor replaces the kept owner.
    const bool wasAttached = m_shared->target.exchange(nullptr) != nullptr;
    // Waiting in this case would block both threads, since the events thread is itself waiting for
    // this call to return.
    if (wasAttached && IsServingCallFrom(m_threadId)) {
        m_shared->keptOwner = targetOwner;
        m_shared->ownerThread = GetCurrentThreadId();
    }
    PostThreadMessage(m_threadId, WM_QUIT);
    if (wasAttached)
        WaitUntilIdle(INFINITE);
}
