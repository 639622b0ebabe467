// A queue of work with a thread of its own.
#pragma once

#include "dtm/base/CatchOrder.h"
#include "platform/com/Apartment.h"
#include "platform/threads/Messages.h"
#include "platform/threads/Wait.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Threading {

/// How a thread waits for the worker. One that owns windows or objects must pump.
enum class Waiting : bool { Plain, Pumping };

/// What becomes of the worker thread when it has nothing to do.
enum class IdleThread : bool { Ends, Stays };

/// Hands its items to a handler, one at a time and front first, on a worker thread that may use COM objects.
/// The first item starts the thread. What the handler throws is logged, and the worker goes on. Items that
/// are refused or removed go to the caller, who tells whoever waits for them.
///
/// Any thread may call any method, also the handler. An item is any movable type, for example a unique_ptr.
template <class Item>
class CWorkerQueue {
public:
    using Handler = std::function<void(Item&)>;

    /// The queue refuses items until Start.
    explicit CWorkerQueue(Handler handler, IdleThread idle = IdleThread::Stays)
        : m_shared(std::make_shared<Shared>(std::move(handler), idle)) {}
    CWorkerQueue(const CWorkerQueue&) = delete;
    CWorkerQueue& operator=(const CWorkerQueue&) = delete;
    /// Drops what is queued and waits, pumping, for the item in work.
    ~CWorkerQueue() {
        Flush();
        Stop(Waiting::Pumping);
    }

    /// Accepts items from now on. Without effect while a Stop is still working off the queue.
    void Start() {
        const std::lock_guard lock(m_shared->mutex);
        if (!m_shared->working)
            m_shared->accepting = true;
    }

    /// From Start until the worker has finished after Stop, whether or not there is a thread.
    bool IsRunning() const {
        const std::lock_guard lock(m_shared->mutex);
        return m_shared->accepting || m_shared->working;
    }

    /// True inside the handler and in whatever that calls on its own thread.
    bool IsWorkerThread() const {
        const std::lock_guard lock(m_shared->mutex);
        return m_shared->thread && m_shared->thread->Id() == GetCurrentThreadId();
    }

    /// The thread should stay while items rely on what earlier ones left with it, such as a cached proxy.
    void SetIdleThread(IdleThread idle) {
        const std::lock_guard lock(m_shared->mutex);
        m_shared->idle = idle;
        m_shared->wake.Set();
    }

    /// Both answer false and leave the item untouched before Start, after Stop, and when no thread can be
    /// started, which is logged.
    [[nodiscard]] bool PushFront(Item&& item) { return Push(item, End::Front); }
    [[nodiscard]] bool PushBack(Item&& item) { return Push(item, End::Back); }

    /// Takes the matching items out and returns them in their order; the item in work is not among them. The
    /// predicate runs under the queue's lock and must not call the queue.
    template <class Predicate>
    std::vector<Item> RemoveIf(Predicate matches) {
        const std::lock_guard lock(m_shared->mutex);
        std::vector<Item> removed;
        for (auto item = m_shared->items.begin(); item != m_shared->items.end();) {
            if (matches(std::as_const(*item))) {
                removed.push_back(std::move(*item));
                item = m_shared->items.erase(item);
            } else {
                ++item;
            }
        }
        return removed;
    }

    /// Takes all items out.
    std::vector<Item> Flush() {
        return RemoveIf([](const Item&) { return true; });
    }

    /// The items that wait, without the one in work.
    size_t Count() const {
        const std::lock_guard lock(m_shared->mutex);
        return m_shared->items.size();
    }

    /// Refuses further items, and returns when those still queued have been handled and the thread has ended.
    /// Called by the handler, it returns at once. Start makes the queue usable again.
    void Stop(Waiting waiting) {
        std::unique_lock lock(m_shared->mutex);
        m_shared->accepting = false;
        m_shared->wake.Set();
        const std::shared_ptr<Thread> thread = m_shared->thread;
        lock.unlock();

        if (!thread || thread->Id() == GetCurrentThreadId())
            return;
        if (waiting == Waiting::Pumping)
            WaitPumpingMessages(*thread, INFINITE);
        else
            WaitForSingleObject(*thread, INFINITE);
    }

private:
    enum class End : bool { Front, Back };

    /// The thread shares this with the queue, so that the handler may destroy the queue's owner.
    struct Shared {
        Shared(Handler itemHandler, IdleThread idleThread)
            : handler(std::move(itemHandler))
            , idle(idleThread) {}

        const Handler handler;
        Event wake{Event::Reset::Auto};

        std::mutex mutex; // guards what follows
        IdleThread idle;
        bool accepting = false;
        bool working = false;           // a thread will look at the items again
        std::shared_ptr<Thread> thread; // the latest, which may have ended
        std::deque<Item> items;
    };

    bool Push(Item& item, End end) {
        return LogErrors(false, [&] {
            const std::lock_guard lock(m_shared->mutex);
            if (!m_shared->accepting)
                return false;
            if (!m_shared->working)
                StartThread();
            m_shared->items.insert(end == End::Front ? m_shared->items.begin() : m_shared->items.end(),
                                   std::move(item));
            m_shared->wake.Set();
            return true;
        });
    }

    /// The caller holds the lock.
    void StartThread() {
        std::shared_ptr<Thread> thread = BeginThread([shared = m_shared] { Work(*shared); });
        if (!thread)
            throw std::runtime_error("CWorkerQueue: Thread creation failed!");
        m_shared->thread = std::move(thread);
        m_shared->working = true;
    }

    static void Work(Shared& shared) {
        const ComScope com;
        while (std::optional<Item> item = Pop(shared))
            LogErrors([&] { shared.handler(*item); });
    }

    /// Waits for the next item; nothing when the thread is to end.
    static std::optional<Item> Pop(Shared& shared) {
        std::unique_lock lock(shared.mutex);
        while (shared.items.empty()) {
            if (!shared.accepting || shared.idle == IdleThread::Ends) {
                shared.working = false;
                return std::nullopt;
            }
            lock.unlock();
            WaitPumpingMessages(shared.wake, INFINITE);
            lock.lock();
        }
        std::optional<Item> item(std::move(shared.items.front()));
        shared.items.pop_front();
        return item;
    }

    const std::shared_ptr<Shared> m_shared;
};

} // namespace Threading
