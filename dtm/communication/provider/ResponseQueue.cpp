/*
 * Brings together the thread that waits for an answer and the one on which it arrives. A request
 * goes from the pending map to the waiter, or to the completed list when no matching thread waits.
 * Wait looks in that list first, then registers itself as the waiter and sleeps with the lock
 * released, until another method sets its result and signals the event. A request must be added
 * before it is awaited, since a wait for an unknown id ends at once.
 */
#include "dtm/communication/provider/ResponseQueue.h"

#include <algorithm>
#include <utility>

namespace {

using std::chrono::milliseconds;

constexpr auto NoDeadline = Clock::time_point::max();

bool Matches(const PendingRequest& request, std::u16string_view awaitedId) {
    return awaitedId.empty() || awaitedId == request.invokeId;
}

DWORD TimeUntil(Clock::time_point deadline, Clock::time_point now) {
    // Rounded up: with 0.4 ms left the wait gets 1 ms, whereas 0 would make the loop spin until
    // the deadline.
    return deadline == NoDeadline
               ? INFINITE
               : static_cast<DWORD>(std::chrono::ceil<milliseconds>(deadline - now).count());
}

} // namespace

void CResponseQueue::Enable() {
    const std::lock_guard lock(m_lock);
    m_enabled = true;
    m_silence.reset();
}

void CResponseQueue::Disable() {
    const std::lock_guard lock(m_lock);
    DisableLocked();
}

void CResponseQueue::DisableLocked() {
    m_enabled = false;
    m_pending.clear();
    EndWait(WaitResult::Disabled);
}

void CResponseQueue::DisableAfterSilence(DWORD limit) {
    const std::lock_guard lock(m_lock);
    if (m_silence)
        return;
    m_silence = {Now(), milliseconds(limit)};
    // Wakes a waiter that may be sleeping without a deadline, so that it works out its time again
    // with the limit.
    m_changed.Set();
}

void CResponseQueue::SetPumpMessages(bool pump) {
    const std::lock_guard lock(m_lock);
    m_pumpMessages = pump;
}

bool CResponseQueue::AddPendingRequest(const PendingRequest& request) {
    const std::lock_guard lock(m_lock);
    if (m_enabled)
        m_pending.insert_or_assign(request.invokeId, request);
    return m_enabled;
}

std::optional<RequestKind> CResponseQueue::FindPendingRequest(std::u16string_view invokeId) const {
    const std::lock_guard lock(m_lock);
    const auto found = m_pending.find(invokeId);
    return found == m_pending.end() ? std::nullopt : std::optional(found->second.kind);
}

bool CResponseQueue::HasPendingRequest(RequestKind kind) const {
    const std::lock_guard lock(m_lock);
    return std::ranges::any_of(m_pending, [kind](const auto& entry) { return entry.second.kind == kind; });
}

bool CResponseQueue::Deliver(std::u16string_view invokeId, std::u16string_view response) {
    const std::lock_guard lock(m_lock);
    const auto found = m_pending.find(invokeId);
    if (found == m_pending.end())
        return false;
    // A copy, so that a kept request stays in the map without a response and can be answered
    // again.
    PendingRequest request = found->second;
    request.response = response;
    if (request.keep == Keep::No)
        m_pending.erase(found);
    Complete(std::move(request));
    return true;
}

void CResponseQueue::AbortPendingRequests() {
    const std::lock_guard lock(m_lock);
    for (auto& [invokeId, request] : std::exchange(m_pending, {})) {
        request.aborted = true;
        Complete(std::move(request));
    }
}

void CResponseQueue::Discard(std::u16string_view invokeId) {
    const std::lock_guard lock(m_lock);
    std::erase_if(m_pending, [&](const auto& entry) { return entry.first == invokeId; });
    std::erase_if(m_completed, [&](const PendingRequest& request) { return request.invokeId == invokeId; });
    if (m_waiter && m_waiter->invokeId == invokeId)
        EndWait(WaitResult::Disabled);
}

void CResponseQueue::Clear() {
    const std::lock_guard lock(m_lock);
    m_pending.clear();
    m_completed.clear();
    EndWait(WaitResult::Disabled);
}

void CResponseQueue::Complete(PendingRequest request) {
    // A waiter that has its result but has not woken yet takes nothing more: a second answer goes
    // to the list instead of overwriting the first.
    if (m_waiter && !m_waiter->result && Matches(request, m_waiter->invokeId)) {
        *m_waiter->completed = std::move(request);
        EndWait(WaitResult::Response);
    } else {
        m_completed.push_back(std::move(request));
    }
}

void CResponseQueue::EndWait(WaitResult result) {
    if (!m_waiter || m_waiter->result)
        return;
    m_waiter->result = result;
    m_changed.Set();
}

WaitResult CResponseQueue::Wait(PendingRequest& completed, std::u16string_view invokeId, DWORD timeout) {
    std::unique_lock lock(m_lock);
    const auto queued = std::ranges::find_if(
        m_completed, [&](const PendingRequest& request) { return Matches(request, invokeId); });
    // Comes before the other checks, so that an answer is still handed out after Disable or while
    // another thread waits.
    if (queued != m_completed.end()) {
        completed = std::move(*queued);
        m_completed.erase(queued);
        return WaitResult::Response;
    }
    if (!m_enabled || (!invokeId.empty() && !m_pending.contains(invokeId)))
        return WaitResult::Disabled;
    if (m_waiter)
        return WaitResult::AnotherWaits;

    m_waiter = {.invokeId = invokeId, .completed = &completed};
    WaitForResult(lock, timeout);
    const WaitResult result = m_waiter->result.value_or(WaitResult::Timeout);
    m_waiter.reset();

    // Once the request is dropped, Deliver refuses a late answer, which would otherwise stay in
    // the list uncollected.
    if (result == WaitResult::Timeout)
        std::erase_if(m_pending, [&](const auto& entry) {
            return entry.first == invokeId && entry.second.keep == Keep::No;
        });
    return result;
}

void CResponseQueue::WaitForResult(std::unique_lock<std::mutex>& lock, DWORD timeout) {
    const auto start = Now();
    const auto deadline = timeout == INFINITE ? NoDeadline : start + milliseconds(timeout);
    while (m_waiter && !m_waiter->result) {
        const auto now = Now();
        // The silence counts from the start of this wait at the earliest. With a limit of 5 s set
        // at 100 s, a wait begun at 103 s gives up at 108 s, and one begun at 90 s gives up at 105
        // s.
        const auto giveUp = m_silence ? std::max(start, m_silence->since) + m_silence->limit : NoDeadline;
        // Tested before the deadline, so that when both have passed the wait ends as Disabled and
        // not as Timeout.
        if (now >= giveUp)
            return DisableLocked();
        if (now >= deadline)
            return;

        const DWORD rest = TimeUntil(std::min(deadline, giveUp), now);
        const bool pump = m_pumpMessages;
        // The lock must be free, or no answer could be delivered. A signal given before the sleep
        // begins is not lost, because the event stays set until a wait consumes it.
        lock.unlock();
        if (pump)
            WaitPumpingMessages(m_changed, rest);
        else
            WaitForSingleObject(m_changed, rest);
        lock.lock();
    }
}
