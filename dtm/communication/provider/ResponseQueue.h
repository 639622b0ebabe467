// How an answer of the frame finds the thread that waits for it.
#pragma once

#include "dtm/communication/provider/PendingRequest.h"
#include "platform/threads/Clock.h"
#include "platform/threads/Wait.h"

#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string_view>

/// The numbers appear in the description of ErrorCode::NoResponse.
enum class WaitResult {
    Timeout = 0,
    /// No answer can come any more: the queue is disabled, or the request was dropped.
    Disabled = 1,
    AnotherWaits = 2,
    /// The request was answered or aborted.
    Response = 3,
};

/// Holds the pending requests and the answers that nobody has collected yet. Safe on any thread; it calls
/// nobody. One lock guards both, so that a request is always either pending, completed or unknown, and nobody
/// waits for one that is unknown. An answer completes only the request with its invoke id. Times are in
/// milliseconds.
class CResponseQueue {
public:
    void Enable();
    /// Drops the pending requests and ends a wait. No request is added until Enable.
    void Disable();
    /// From now on and until Enable, a wait that stays unanswered for so long disables the queue.
    void DisableAfterSilence(DWORD limit);
    /// Whether a waiting thread goes on serving its windows and objects. Off at first.
    void SetPumpMessages(bool pump);

    /// False when the queue is disabled.
    [[nodiscard]] bool AddPendingRequest(const PendingRequest& request);
    /// Nothing when the request is not pending.
    std::optional<RequestKind> FindPendingRequest(std::u16string_view invokeId) const;
    bool HasPendingRequest(RequestKind kind) const;
    /// Completes the request; false when it is not pending.
    bool Deliver(std::u16string_view invokeId, std::u16string_view response);
    /// Completes every pending request as aborted.
    void AbortPendingRequests();
    /// Forgets the request and its answers.
    void Discard(std::u16string_view invokeId);
    /// Forgets all requests and answers, and ends a wait.
    void Clear();

    /// Fills in the completed request. An empty invoke id takes the oldest answer to any request. Only one
    /// thread waits at a time, but an answer that is there already can always be collected. A request that
    /// times out is forgotten, unless it is kept.
    WaitResult Wait(PendingRequest& completed, std::u16string_view invokeId, DWORD timeout);

private:
    struct Waiter {
        std::u16string_view invokeId;
        PendingRequest* completed;
        /// Set once: what happens before the thread wakes does not change it.
        std::optional<WaitResult> result = {};
    };
    struct Silence {
        Clock::time_point since;
        std::chrono::milliseconds limit;
    };

    // Under the lock.
    void Complete(PendingRequest request);
    void EndWait(WaitResult result);
    void DisableLocked();
    /// Leaves the lock while it sleeps. The waiter has no result afterwards when its time is up.
    void WaitForResult(std::unique_lock<std::mutex>& lock, DWORD timeout);

    mutable std::mutex m_lock; // guards everything below
    std::map<std::u16string, PendingRequest, std::less<>> m_pending;
    std::deque<PendingRequest> m_completed;
    bool m_enabled = true;
    bool m_pumpMessages = false;
    std::optional<Silence> m_silence;
    /// Stays taken until the waiting thread has left.
    std::optional<Waiter> m_waiter;
    /// Tells the waiter to look again; it carries no meaning of its own.
    Event m_changed{Event::Reset::Auto};
};
