#include "dtm/base/threading/MessageDecoupler.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/threading/GIT.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IUpdateUI.h"

#include <utility>

namespace {

/// Posted once for each queued delivery.
constexpr UINT Deliver = WM_USER;

void Tell(const Notification& notification) {
    const auto control = GetGIT().GetInterface<IDtmActiveXControl>(notification.control);
    if (const auto listener = control.As<IUpdateUI>())
        listener->Notify(notification.kind, Variant(notification.text).Get());
}

} // namespace

void CMessageDecoupler::Create(IDecoupledMessages& owner) {
    m_owner = &owner;
    m_self = shared_from_this();
    const CAutoLock lock(m_lock);
    m_address = CWindowImpl::Create();
}

void CMessageDecoupler::Abandon() {
    if (std::exchange(m_owner, nullptr))
        DestroyWindow();
}

bool CMessageDecoupler::PostClose() {
    const CAutoLock lock(m_lock);
    return PostMessage(m_address, WM_CLOSE);
}

bool CMessageDecoupler::PostNotification(Notification notification) {
    return Post([notification = std::move(notification)] { Tell(notification); });
}

bool CMessageDecoupler::PostText(std::u16string text) {
    return Post([this, text = std::move(text)] { m_owner->OnDecoupledMessage(text); });
}

bool CMessageDecoupler::Post(Delivery delivery) {
    const CAutoLock lock(m_lock);
    if (!PostMessage(m_address, Deliver))
        return false;
    m_posted.push_back(std::move(delivery));
    return true;
}

CMessageDecoupler::Delivery CMessageDecoupler::TakeNext() {
    const CAutoLock lock(m_lock);
    Delivery next = std::move(m_posted.front());
    m_posted.pop_front();
    return next;
}

bool CMessageDecoupler::ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT& result) {
    if (message != Deliver)
        return false;
    LogErrors(TakeNext());
    result = 1;
    return true;
}

void CMessageDecoupler::OnFinalMessage(HWND) {
    const auto self = std::exchange(m_self, nullptr); // may be the last reference to this object
    {
        const CAutoLock lock(m_lock);
        m_posted.clear();
    }
    if (IDecoupledMessages* const owner = std::exchange(m_owner, nullptr))
        LogErrors([&] { owner->OnDecouplerClosed(); });
}
