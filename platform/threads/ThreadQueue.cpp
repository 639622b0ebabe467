/*
 * Keeps a registry of queues by thread id and, in each queue, the calls, messages, quit request,
 * windows and timers of one thread. Other threads add work under the queue's lock and mark it
 * woken; the owner takes it out in RunCall or Take and sleeps in Park or ParkInNativeLoop. Adopt
 * ties a queue to its thread and has End run at the thread's exit. Where both locks are held, the
 * registry's is taken before a queue's.
 */
#include "platform/threads/ThreadQueue.h"

#include "platform/threads/HeldClock.h"
#include "platform/threads/Mutexes.h"

#include <algorithm>
#include <bit>
#include <map>
#include <shared_mutex>
#include <utility>

namespace {

struct Registry {
    std::shared_mutex lock;
    std::map<DWORD, std::shared_ptr<ThreadQueue>> threads;
    /// For what goes after its thread's end and still calls or waits. Nobody can call it.
    std::vector<std::shared_ptr<ThreadQueue>> late;
    DWORD lastId = 0;
};

/// Never destroyed: threads may still run when the static objects of the program go.
Registry& Threads() {
    static Registry& registry = *std::make_unique<Registry>().release();
    return registry;
}

/// Known as long as the thread runs, also when its queue has ended and static objects go.
constinit thread_local DWORD currentId = 0;
constinit thread_local ThreadQueue* current = nullptr;

// A window's handle carries its thread, so that no table is shared by all threads.
HWND MakeHandle(DWORD thread, uint32_t number) {
    // Thread 3 and window 5 give 0x0000000300000005, from which ThreadOf gets 3 back by shifting.
    return std::bit_cast<HWND>(static_cast<uintptr_t>(thread) << 32 | number);
}
DWORD ThreadOf(HWND window) { return static_cast<DWORD>(std::bit_cast<uintptr_t>(window) >> 32); }

} // namespace

ThreadQueue::ThreadQueue(DWORD id)
    : m_id(id) {}

std::shared_ptr<ThreadQueue> ThreadQueue::Create() {
    Registry& registry = Threads();
    const std::lock_guard lock(registry.lock);
    auto queue = std::make_shared<ThreadQueue>(++registry.lastId);
    registry.threads.emplace(queue->m_id, queue);
    return queue;
}

void ThreadQueue::Adopt() {
    struct Registration {
        ~Registration() {
            // End erases the registry's reference, which may be the last; this one keeps the queue
            // alive until End returns.
            const auto queue = current->shared_from_this();
            queue->End();
            current = nullptr;
        }
    };
    current = this;
    currentId = m_id;
    thread_local const Registration registration; // the thread's first such object, and so the last to go
}

ThreadQueue& ThreadQueue::Current() {
    // No id means a thread that has no queue yet. An id without a queue means that End has run:
    // the thread then gets a late queue with its old id, which Find doesn't know.
    if (!current && !currentId)
        Create()->Adopt();
    if (!current) {
        Registry& registry = Threads();
        const std::lock_guard lock(registry.lock);
        current = registry.late.emplace_back(std::make_shared<ThreadQueue>(currentId)).get();
    }
    return *current;
}

DWORD ThreadQueue::CurrentId() { return currentId ? currentId : Current().Id(); }

std::shared_ptr<ThreadQueue> ThreadQueue::Find(DWORD thread) {
    Registry& registry = Threads();
    const std::shared_lock lock(registry.lock);
    const auto found = registry.threads.find(thread);
    return found == registry.threads.end() ? nullptr : found->second;
}

std::shared_ptr<ThreadQueue> ThreadQueue::Find(HWND window) { return Find(ThreadOf(window)); }

void ThreadQueue::MarkWoken() {
    // The flag outlasts the notification, so a wake that comes before Park makes it return at
    // once. A thread inside the toolkit's loop doesn't wait on m_wake and needs the loop's own
    // wake.
    m_woken = true;
    if (m_loop)
        m_loop->Wake();
}

void ThreadQueue::Wake() {
    {
        const std::lock_guard lock(m_lock);
        MarkWoken();
    }
    m_wake.notify_one();
}

void ThreadQueue::Park(Clock::time_point until) {
    std::unique_lock lock(m_lock);
    m_sleepsUntil = until;
    if (HeldClock::IsHeld()) {
        // A wake that arrives while the lock is free sets m_woken, which the wait below checks
        // before it sleeps.
        lock.unlock();
        HeldClock::TellThreadRests(m_id);
        lock.lock();
    }
    const auto woken = [this] { return m_woken; };
    // Under a held clock the deadline is in the test's time, so only a wake ends the sleep;
    // WakeSleepers sends it when the deadline is reached.
    if (until == Never || HeldClock::IsHeld())
        m_wake.wait(lock, woken);
    else
        m_wake.wait_until(lock, until, woken);
    m_woken = false;
    m_sleepsUntil.reset();
}

void ThreadQueue::ParkInNativeLoop(Clock::time_point until, INativeLoop::Input input) {
    if (!m_loop)
        return Park(until);
    std::unique_lock lock(m_lock);
    const bool woken = m_woken;
    m_sleepsUntil = until;
    lock.unlock();
    HeldClock::TellThreadRests(m_id);
    const auto realDeadline = HeldClock::IsHeld() ? Never : until;
    // After an earlier wake the deadline is the epoch, so the loop makes one round without
    // sleeping and the new work isn't delayed.
    m_loop->Run(woken ? Clock::time_point() : realDeadline, input);
    lock.lock();
    m_woken = false;
    m_sleepsUntil.reset();
}

void ThreadQueue::RunNativeLoop(INativeLoop::Input input) {
    if (m_loop)
        m_loop->Run({}, input);
}

void ThreadQueue::Attach(INativeLoop* loop) {
    const std::lock_guard lock(m_lock);
    m_loop = loop;
}

bool ThreadQueue::Post(Call call) {
    {
        const std::lock_guard lock(m_lock);
        // Checked under the same lock as Close's swap, so a call is either refused here or certain
        // to be run or handed back with false.
        if (m_closed)
            return false;
        m_calls.push_back(std::move(call));
        MarkWoken();
    }
    m_wake.notify_one();
    return true;
}

bool ThreadQueue::Post(const MSG& message) {
    {
        const std::lock_guard lock(m_lock);
        // A message without a window is for the thread itself and needs no entry in m_windows.
        if (m_closed || (message.hwnd && !m_windows.contains(message.hwnd)))
            return false;
        m_posted.push_back(message);
        MarkWoken();
    }
    m_wake.notify_one();
    return true;
}

bool ThreadQueue::HasWork(Quit quit) {
    const std::lock_guard lock(m_lock);
    // A posted WM_QUIT counts as work even for Leave; Take then turns it into m_quit and may
    // return nothing.
    return !m_calls.empty() || !m_posted.empty() || (quit == Quit::Take && m_quit) ||
           m_timers.NextDue() <= Now();
}

size_t ThreadQueue::CountPosted() {
    const std::lock_guard lock(m_lock);
    return m_posted.size();
}

bool ThreadQueue::RunCall() {
    std::unique_lock lock(m_lock);
    if (m_calls.empty())
        return false;
    // Taken out and run without the lock, because the call may post to this queue or serve further
    // calls itself.
    const Call call = std::move(m_calls.front());
    m_calls.pop_front();
    lock.unlock();
    call(true);
    return true;
}

std::optional<MSG> ThreadQueue::Take(Quit quit, Clock::time_point ticksDueBy) {
    while (RunCall()) {
    }
    const std::lock_guard lock(m_lock);
    while (!m_posted.empty()) {
        const MSG message = m_posted.front();
        m_posted.pop_front();
        if (message.message != WM_QUIT || quit == Quit::Take)
            return message;
        // With Leave, a posted WM_QUIT with wParam 3 becomes a pending request with exit code 3,
        // and the search goes on to the messages behind it.
        m_quit = static_cast<int>(message.wParam);
    }
    // Reached only when no posted message is left. A quit request that may be taken goes before
    // the ticks.
    if (!m_quit || quit == Quit::Leave)
        return m_timers.TakeTick(ticksDueBy);
    const int exitCode = *std::exchange(m_quit, std::nullopt);
    return MSG{nullptr, WM_QUIT, static_cast<WPARAM>(exitCode), 0};
}

void ThreadQueue::RequestQuit(int exitCode) {
    const std::lock_guard lock(m_lock);
    m_quit = exitCode;
    MarkWoken();
}

void ThreadQueue::AtEnd(std::function<void()> function) { m_atEnd.push_back(std::move(function)); }

void ThreadQueue::Close() {
    // Tested anew each round, as a function may register another; each is removed before it runs
    // and so runs once.
    while (!m_atEnd.empty()) {
        const auto function = std::move(m_atEnd.back());
        m_atEnd.pop_back();
        function();
    }
    std::deque<Call> late;
    {
        const std::lock_guard lock(m_lock);
        m_closed = true;
        m_posted.clear();
        m_windows.clear();
        m_timers = {};
        late.swap(m_calls);
    }
    // Outside the lock, since these call out: a waiting InvokeOn learns of the refusal, and a
    // PostCall still runs its function.
    for (const Call& call : late)
        call(false);
}

void ThreadQueue::End() {
    // For a thread whose body has returned this is the second Close; it runs what destructors of
    // thread_local objects have given to AtEnd since.
    Close();
    // Before the event is set, so that whoever waits for the thread's end finds no mutex still
    // owned by it.
    AbandonMutexes(m_id);
    m_ended.Set();
    {
        Registry& registry = Threads();
        const std::lock_guard lock(registry.lock);
        registry.threads.erase(m_id);
    }
    HeldClock::TellThreadRests(m_id);
}

HWND ThreadQueue::AddWindow(CWindowImpl& window) {
    const std::lock_guard lock(m_lock);
    const HWND handle = MakeHandle(m_id, ++m_lastWindow);
    m_windows.emplace(handle, &window);
    return handle;
}

bool ThreadQueue::RemoveWindow(HWND window) {
    const std::lock_guard lock(m_lock);
    // Messages, timers and the window go under one lock, so nothing can be queued for the window
    // in between.
    std::erase_if(m_posted, [window](const MSG& message) { return message.hwnd == window; });
    m_timers.KillAll(window);
    return m_windows.erase(window) > 0;
}

CWindowImpl* ThreadQueue::FindWindow(HWND window) {
    const std::lock_guard lock(m_lock);
    const auto found = m_windows.find(window);
    return found == m_windows.end() ? nullptr : found->second;
}

bool ThreadQueue::SetTimer(HWND window, WPARAM id, Clock::duration period) {
    const std::lock_guard lock(m_lock);
    if (!m_windows.contains(window))
        return false;
    m_timers.Set(window, id, period);
    MarkWoken(); // the toolkit's loop may be about to sleep until a later deadline
    return true;
}

bool ThreadQueue::KillTimer(HWND window, WPARAM id) {
    const std::lock_guard lock(m_lock);
    return m_timers.Kill(window, id);
}

Clock::time_point ThreadQueue::NextTick() const {
    const std::lock_guard lock(m_lock);
    return m_timers.NextDue();
}

std::optional<Clock::time_point> ThreadQueue::OthersSleepUntil() const {
    Registry& registry = Threads();
    const std::shared_lock lock(registry.lock);
    // All at once: a thread looked at earlier could be woken by one looked at later.
    std::vector<std::unique_lock<std::mutex>> locks;
    auto earliest = Never;
    for (const auto& [id, thread] : registry.threads) {
        if (id == m_id)
            continue;
        locks.emplace_back(thread->m_lock);
        // A woken thread counts as awake even before it has run and cleared its deadline.
        if (!thread->m_sleepsUntil || thread->m_woken)
            return {};
        earliest = std::min(earliest, *thread->m_sleepsUntil);
    }
    // Sleepers until 50 and 80 give 50; without other threads it is Never.
    return earliest;
}

void ThreadQueue::WakeSleepers(Clock::time_point due) {
    Registry& registry = Threads();
    const std::shared_lock lock(registry.lock);
    for (const auto& [id, thread] : registry.threads) {
        const std::lock_guard threadLock(thread->m_lock);
        // With due at 50, a sleeper until 50 is woken and one until 80 sleeps on.
        if (!thread->m_sleepsUntil || *thread->m_sleepsUntil > due)
            continue;
        thread->MarkWoken();
        thread->m_wake.notify_one();
    }
}
