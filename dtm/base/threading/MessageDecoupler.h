// Brings the work of the DTM's own threads to the thread of its frame.
#pragma once

#include "dtm/base/threading/IDecoupledMessages.h"
#include "dtm/base/threading/Notification.h"
#include "platform/threads/CriticalSection.h"
#include "platform/threads/Window.h"

#include <deque>
#include <functional>
#include <memory>

/// A hidden window whose thread delivers what others post, in posting order, while it dispatches messages.
/// Make it with std::make_shared: it keeps itself alive until its window has closed, and whoever still holds
/// it then may go on posting, without effect. What could not be delivered before the window closed is
/// dropped.
class CMessageDecoupler final : public std::enable_shared_from_this<CMessageDecoupler>, private CWindowImpl {
public:
    /// Call it once, on the frame's thread. The owner must live until it is told of the end.
    void Create(IDecoupledMessages& owner);
    /// On the same thread, for an owner that goes early: closes the window now, and the owner hears no more.
    void Abandon();

    // From any thread; false when the window is gone.

    /// The window closes when all posted before has been delivered, the owner is told when the outermost of
    /// its messages has returned.
    bool PostClose();
    /// Tells a control through its IUpdateUI; one that is gone or offers none hears nothing.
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
