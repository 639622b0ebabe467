#include "platform/threads/Clock.h"

#include "platform/threads/HeldClock.h"
#include "platform/threads/ThreadQueue.h"

#include <atomic>
#include <thread>

namespace {
constexpr Clock::rep Running = 0;
std::atomic<Clock::rep> hand = Running; // where a test holds it
std::atomic<DWORD> holder = 0;          // the thread that turns it

void TurnHand(DWORD milliseconds) {
    ThreadQueue& own = ThreadQueue::Current();
    const auto target = Now() + std::chrono::milliseconds(milliseconds);
    for (;;) {
        PumpMessages();
        const auto next = own.OthersSleepUntil();
        if (own.HasWork(ThreadQueue::Quit::Leave))
            continue;
        if (!next) {
            own.Park(Never);
            continue;
        }
        const auto deadline = std::min(*next, own.NextTick());
        HeldClock::MoveTo(std::min(deadline, target));
        if (deadline > target)
            return;
    }
}
} // namespace

bool HeldClock::IsHeld() { return hand != Running; }

bool HeldClock::IsHeldByCaller() { return IsHeld() && holder == GetCurrentThreadId(); }

void HeldClock::MoveTo(Clock::time_point time) {
    const auto reached = std::max(Now(), time);
    hand = reached.time_since_epoch().count();
    ThreadQueue::WakeSleepers(reached);
}

void HeldClock::TellThreadRests(DWORD thread) {
    const DWORD turner = holder;
    if (turner == 0 || turner == thread)
        return;
    if (const auto queue = ThreadQueue::Find(turner))
        queue->Wake();
}

Clock::time_point Now() {
    const Clock::rep held = hand;
    return held == Running ? Clock::now() : Clock::time_point(Clock::duration(held));
}

DWORD GetTickCount() {
    return static_cast<DWORD>(
        std::chrono::duration_cast<std::chrono::milliseconds>(Now().time_since_epoch()).count());
}

void Sleep(DWORD milliseconds) {
    if (milliseconds == 0)
        std::this_thread::yield();
    else if (HeldClock::IsHeldByCaller())
        TurnHand(milliseconds);
    else
        WaitForMultipleObjects({}, false, milliseconds);
}

TestClock::TestClock() {
    holder = GetCurrentThreadId();
    hand = Clock::now().time_since_epoch().count();
}

TestClock::~TestClock() {
    hand = Running;
    holder = 0;
    ThreadQueue::WakeSleepers(Never); // they sleep without a limit of their own
}

void TestClock::Turn(DWORD milliseconds) { TurnHand(milliseconds); }
