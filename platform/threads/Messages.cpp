/*
 * Maps the functions for messages, calls and timers to ThreadQueue objects: the target's queue for
 * what is posted or invoked, the caller's own for taking, waiting and timers. InvokeOn posts a
 * closure that refers to a WaitingCall on the caller's stack; the called thread answers it and
 * wakes the caller, which serves incoming calls until then. SendMessage goes through InvokeOn, and
 * DispatchMessage through SendMessage.
 */
#include "platform/threads/Messages.h"

#include "platform/threads/HeldClock.h"
#include "platform/threads/ThreadQueue.h"
#include "platform/threads/WindowAccess.h"

#include <algorithm>
#include <atomic>
#include <exception>

namespace {

/// A call of another thread while this thread runs it. Nested calls form a chain, the innermost first.
struct ServedCall {
    DWORD caller;
    const ServedCall* outer;
};
constinit thread_local const ServedCall* innermostCall = nullptr;

/// The caller's side of a call; it lives on the caller's stack until the other thread has answered.
class WaitingCall {
public:
    WaitingCall(const std::function<void()>& body, ThreadQueue& caller)
        : m_body(body)
        , m_caller(caller) {}

    /// On the thread that was called.
    void Answer(bool inTime) {
        if (inTime) {
            // The chain runs through stack objects. Since the catch keeps exceptions in, the entry
            // is unlinked before its frame goes.
            const ServedCall served{m_caller.Id(), innermostCall};
            innermostCall = &served;
            try {
                m_body();
            } catch (...) {
                m_error = std::current_exception();
            }
            innermostCall = served.outer;
        }
        const auto caller = m_caller.shared_from_this(); // once answered, this object may be gone
        // Stored after m_error: the atomic store makes the exception visible to the caller, which
        // asks for the result only once it sees an answer.
        m_answer = inTime ? Answered::Done : Answered::Refused;
        caller->Wake();
    }

    bool IsAnswered() const { return m_answer != Answered::NotYet; }

    // Call it only after IsAnswered. False means that the target closed its queue before the body
    // could run.
    bool Result() const {
        if (m_error)
            std::rethrow_exception(m_error);
        return m_answer == Answered::Done;
    }

private:
    enum class Answered { NotYet, Done, Refused };

    const std::function<void()>& m_body;
    ThreadQueue& m_caller;
    std::exception_ptr m_error;
    std::atomic<Answered> m_answer = Answered::NotYet;
};

} // namespace

DWORD GetCurrentThreadId() { return ThreadQueue::CurrentId(); }

void AtThreadEnd(std::function<void()> function) { ThreadQueue::Current().AtEnd(std::move(function)); }

bool InvokeOn(DWORD thread, const std::function<void()>& call) {
    if (thread == GetCurrentThreadId()) {
        // Runs ahead of everything queued and adds no entry to the chain of served calls; an
        // exception passes straight through.
        call();
        return true;
    }
    ThreadQueue& own = ThreadQueue::Current();
    const auto target = ThreadQueue::Find(thread);
    WaitingCall waiting(call, own);
    if (!target || !target->Post([&waiting](bool inTime) { waiting.Answer(inTime); }))
        return false;
    // Serving calls here lets the target call back into this thread; otherwise each would wait for
    // the other. Park may return for an unrelated wake, so the answer is tested in each round.
    // Posted messages stay queued meanwhile.
    while (!waiting.IsAnswered()) {
        if (!own.RunCall())
            own.Park(Never);
    }
    return waiting.Result();
}

bool PostCall(DWORD thread, std::function<void()> call) {
    const auto target = ThreadQueue::Find(thread);
    // The flag is ignored, so that a call which Close hands back with false still runs.
    return target && target->Post([call = std::move(call)](bool) {
        try {
            call();
        } catch (...) { // nobody is there to hear of it
        }
    });
}

bool IsServingCallFrom(DWORD thread) {
    for (const ServedCall* call = innermostCall; call; call = call->outer)
        if (call->caller == thread)
            return true;
    return false;
}

bool IsServingCall() { return innermostCall != nullptr; }

bool PostMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    // A null window yields thread 0, which no queue has, as ids start at 1.
    const auto target = ThreadQueue::Find(window);
    return target && target->Post(MSG{window, message, wParam, lParam});
}

bool PostThreadMessage(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam) {
    const auto target = ThreadQueue::Find(thread);
    return target && target->Post(MSG{nullptr, message, wParam, lParam});
}

LRESULT SendMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    const auto target = ThreadQueue::Find(window);
    if (!target)
        return 0;
    LRESULT result = 0;
    InvokeOn(target->Id(), [&] {
        // Looked up anew on the window's own thread, because it may have been removed while the
        // call was queued; the result then stays 0.
        if (CWindowImpl* const object = target->FindWindow(window))
            result = WindowAccess::Deliver(*object, message, wParam, lParam);
    });
    return result;
}

void PostQuitMessage(int exitCode) { ThreadQueue::Current().RequestQuit(exitCode); }

bool SetTimer(HWND window, WPARAM id, DWORD milliseconds) {
    constexpr DWORD ShortestPeriod = 10;
    return ThreadQueue::Current().SetTimer(window, id,
                                           std::chrono::milliseconds(std::max(milliseconds, ShortestPeriod)));
}

bool KillTimer(HWND window, WPARAM id) { return ThreadQueue::Current().KillTimer(window, id); }

void AttachNativeLoop(INativeLoop* loop) { ThreadQueue::Current().Attach(loop); }

Clock::time_point NextWork(QuitRequest quit) {
    ThreadQueue& own = ThreadQueue::Current();
    // The empty time point is the clock's epoch, so a loop that sleeps until then doesn't sleep at
    // all.
    if (own.HasWork(quit))
        return {};
    // Under a held clock, ticks fall due in the test's time, which means nothing to a loop that
    // sleeps by the real clock.
    return HeldClock::IsHeld() ? Never : own.NextTick();
}

std::optional<MSG> TakeMessage(QuitRequest quit) { return ThreadQueue::Current().Take(quit); }

bool PeekMessage(MSG& message) {
    const auto next = TakeMessage(QuitRequest::Take);
    if (next)
        message = *next;
    return next.has_value();
}

bool GetMessage(MSG& message) {
    ThreadQueue& own = ThreadQueue::Current();
    own.RunNativeLoop(INativeLoop::Input::Deliver); // a full queue must not starve it
    // The park may end early or for a call that leaves no message, hence the loop.
    while (!PeekMessage(message))
        own.ParkInNativeLoop(own.NextTick(), INativeLoop::Input::Deliver);
    return message.message != WM_QUIT;
}

LRESULT DispatchMessage(const MSG& message) {
    return SendMessage(message.hwnd, message.message, message.wParam, message.lParam);
}
