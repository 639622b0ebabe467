/*
 * Runs a body on a detached system thread whose ThreadQueue is created beforehand, so that its id
 * and the event for its end exist before it starts.
 */
#include "platform/threads/ThreadQueue.h"

#include <system_error>
#include <thread>
#include <utility>

Thread::Thread(std::function<void()> body)
    : Thread(ThreadQueue::Create(), std::move(body)) {}

Thread::Thread(const std::shared_ptr<ThreadQueue>& queue, std::function<void()> body)
    : Waitable(queue->Ended().Shared())
    , m_id(queue->Id()) {
    try {
        std::thread([queue, body = std::move(body)]() mutable {
            queue->Adopt();
            std::exchange(body, nullptr)(); // its captures are released while COM calls still work
            queue->Close();
        }).detach();
    } catch (...) {
        // Create has already registered the queue; End takes it out again and signals its end.
        queue->End();
        throw;
    }
}

std::unique_ptr<Thread> Threading::BeginThread(std::function<void()> body) {
    try {
        return std::make_unique<Thread>(std::move(body));
    } catch (const std::system_error&) {
        return nullptr;
    }
}
