#include "platform/threads/Wait.h"

#include "platform/threads/HeldClock.h"
#include "platform/threads/ThreadQueue.h"
#include "platform/threads/WaitState.h"

#include <algorithm>
#include <atomic>
#include <limits>
#include <optional>
#include <utility>

using Quit = ThreadQueue::Quit;

std::mutex signalLock;

/// What a wait holds on to: a message that is dispatched meanwhile may let go of the objects.
using States = std::vector<std::shared_ptr<Waitable::State>>;

/// One wait of one thread. Whoever signals an object ends the wait there and then, so that it counts even
/// when the object is clear again before the thread runs.
class PendingWait {
public:
    PendingWait(ThreadQueue& thread, const States& objects, bool all)
        : m_thread(thread)
        , m_objects(objects)
        , m_all(all) {
        const std::lock_guard lock(signalLock);
        if (TryEnd())
            return;
        for (const auto& object : m_objects)
            object->waits.push_back(this);
    }

    ThreadQueue& Thread() const { return m_thread; }

    std::optional<DWORD> Result() const {
        const DWORD result = m_result;
        return result == Open ? std::nullopt : std::optional(result);
    }

    /// The given result, unless the wait has just ended with another.
    DWORD GiveUp(DWORD result) {
        const std::lock_guard lock(signalLock);
        if (m_result != Open)
            return m_result;
        Leave();
        return result;
    }

    /// Under the lock. The thread may drop this object as soon as the wait has ended.
    bool TryEnd() {
        const auto signalled = [this](const auto& object) { return object->IsSignalledFor(m_thread.Id()); };
        const auto first = std::ranges::find_if(m_objects, signalled);
        if (first == m_objects.end() || (m_all && !std::ranges::all_of(m_objects, signalled)))
            return false;
        for (const auto& object : m_all ? std::span(m_objects) : std::span(first, 1))
            object->Obtain(m_thread.Id());
        Leave();
        m_result = WAIT_OBJECT_0 + static_cast<DWORD>(first - m_objects.begin());
        return true;
    }

private:
    static constexpr DWORD Open = 0xFFFFFFFF;

    void Leave() {
        for (const auto& object : m_objects)
            std::erase(object->waits, this);
    }

    ThreadQueue& m_thread;
    const States& m_objects;
    const bool m_all;
    std::atomic<DWORD> m_result = Open;
};

Released EndWaits(Waitable::State& object) {
    Released released;
    for (size_t next = 0; next < object.waits.size();) {
        PendingWait& wait = *object.waits[next];
        auto thread = wait.Thread().shared_from_this();
        if (wait.TryEnd()) // and so left the list
            released.push_back(std::move(thread));
        else
            ++next;
    }
    return released;
}

void Wake(const Released& threads) {
    for (const auto& thread : threads)
        thread->Wake();
}

namespace {

Clock::time_point Deadline(DWORD milliseconds) {
    return milliseconds == INFINITE ? Never : Now() + std::chrono::milliseconds(milliseconds);
}

States StatesOf(WaitList objects) {
    States states;
    states.reserve(objects.size());
    for (const Waitable* object : objects)
        states.push_back(object->Shared());
    return states;
}

/// Messages end the wait too, when it is told which of them count.
DWORD Wait(const States& objects, bool all, Clock::time_point end, std::optional<Quit> messages = {}) {
    ThreadQueue& own = ThreadQueue::Current();
    PendingWait wait(own, objects, all);
    const bool movesClock = messages && HeldClock::IsHeldByCaller();
    for (;;) {
        // Asked first: what the other threads did before they came to rest is then seen below.
        const auto othersRestUntil = movesClock ? own.OthersSleepUntil() : std::nullopt;
        if (const auto result = wait.Result())
            return *result;
        if (messages && own.HasWork(*messages))
            return wait.GiveUp(WAIT_OBJECT_0 + static_cast<DWORD>(objects.size()));
        if (Now() >= end)
            return wait.GiveUp(WAIT_TIMEOUT);
        const auto until = messages ? std::min(end, own.NextTick()) : end;
        if (othersRestUntil && std::min(*othersRestUntil, until) != Never)
            HeldClock::MoveTo(std::min(*othersRestUntil, until));
        else if (messages == Quit::Leave) // a pumping wait
            own.ParkInNativeLoop(until, INativeLoop::Input::Drop);
        else
            own.Park(until);
    }
}

bool IsInput(UINT message) {
    return (message >= WM_KEYFIRST && message <= WM_KEYLAST) ||
           (message >= WM_MOUSEFIRST && message <= WM_MOUSELAST);
}

void Pump(size_t most) {
    ThreadQueue& own = ThreadQueue::Current();
    own.RunNativeLoop(INativeLoop::Input::Drop);
    const auto start = Now(); // a handler that takes longer than its timer's period must not hold it up
    for (; most > 0; --most) {
        const auto message = own.Take(Quit::Leave, start);
        if (!message)
            return;
        if (IsInput(message->message))
            continue;
        try {
            DispatchMessage(*message);
        } catch (...) { // whoever waits has nothing to do with it
            if (INativeLoop* const loop = own.NativeLoop())
                loop->ReportException();
        }
    }
}

} // namespace

Waitable::Waitable(std::shared_ptr<State> state)
    : m_state(std::move(state)) {}

Waitable::~Waitable() = default;

DWORD WaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds) {
    return Wait(StatesOf(objects), all, Deadline(milliseconds));
}

DWORD WaitForSingleObject(const Waitable& object, DWORD milliseconds) {
    const Waitable* const objects[] = {&object};
    return WaitForMultipleObjects(objects, false, milliseconds);
}

DWORD MsgWaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds) {
    return Wait(StatesOf(objects), all, Deadline(milliseconds), Quit::Take);
}

void PumpMessages() { Pump(std::numeric_limits<size_t>::max()); }

DWORD WaitPumpingMessages(WaitList waitedFor, bool all, DWORD milliseconds) {
    const States objects = StatesOf(waitedFor);
    const DWORD messages = WAIT_OBJECT_0 + static_cast<DWORD>(objects.size());
    const auto end = Deadline(milliseconds);
    for (;;) {
        const DWORD result = Wait(objects, all, end, Quit::Leave);
        if (result != messages)
            return result;
        // What is there now, and one that a call may bring: messages that post others must not hold it up.
        Pump(ThreadQueue::Current().CountPosted() + 1);
        if (Now() >= end)
            return Wait(objects, all, end); // a message may have brought what is waited for
    }
}

DWORD WaitPumpingMessages(const Waitable& object, DWORD milliseconds) {
    const Waitable* const objects[] = {&object};
    return WaitPumpingMessages(objects, false, milliseconds);
}
