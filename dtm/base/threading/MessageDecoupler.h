// Delivers messages from the DTM's own threads on the frame's thread.
#pragma once

#include "dtm/base/threading/IDecoupledMessages.h"
#include "dtm/base/threading/Notification.h"
#include "platform/threads/CriticalSection.h"
#include "platform/threads/Window.h"

#include <deque>
#include <functional>
#include <memory>

/// A hidden window. Its thread delivers what other threads post, in posting order, while it dispatches
/// messages. Create it with std::make_shared: it keeps itself alive until its window has closed. After that,
/// posting has no effect, and messages that were not delivered are dropped.
class CMessageDecoupler final : public std::enable_shared_from_this<CMessageDecoupler>, private CWindowImpl {
public:
    /// Call it once, on the frame's thread. The owner must live until its OnDecouplerClosed is called.
    void Create(IDecoupledMessages& owner);
    /// On the same thread, for an owner that goes early: closes the window now, and the owner hears no more.
    void Abandon();

    // From any thread; false when the window is gone.

    /// Closes the window after everything posted before has been delivered. The owner is told when the
    /// outermost message handler has returned.
    bool PostClose();
    /// Calls the control's IUpdateUI. Has no effect if the control is gone or lacks the interface.
    bool PostNotification(Notification notification);
    /// A text for the owner.
    bool PostText(std::u16string text);

private:
    using Delivery = std::function<void()>;

    bool Post(Delivery delivery);
    Delivery TakeNext();
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void OnFinalMessage(HWND window) override;

    IDecoupledMessages* m_owner = nullptr;
    std::shared_ptr<CMessageDecoupler> m_self; // while the window exists

    CriticalSection m_lock; // guards what follows
    HWND m_address = nullptr;
    std::deque<Delivery> m_posted;
};
