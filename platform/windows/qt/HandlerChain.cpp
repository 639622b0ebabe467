#include "platform/windows/qt/HandlerChain.h"

#include "platform/windows/Guard.h"
#include "platform/windows/WindowHandler.h"
#include "platform/windows/qt/Graveyard.h"

#include <algorithm>

namespace Toolkit {

void HandlerChain::Add(CWindowHandler& handler) { m_handlers.push_back(&handler); }

void HandlerChain::Remove(const CWindowHandler& handler) {
    std::ranges::replace(m_handlers, &handler, nullptr);
}

bool HandlerChain::Offer(const MSG& message, LRESULT& result) {
    const Graveyard::Delay delay;
    for (size_t next = m_handlers.size(); next-- > 0;) {
        CWindowHandler* const handler = m_handlers[next];
        if (handler && handler->ProcessWindowMessage(message.message, message.wParam, message.lParam, result))
            return true;
    }
    return false;
}

void HandlerChain::Announce(UINT message) {
    const Graveyard::Delay delay;
    for (size_t next = m_handlers.size(); next-- > 0;) {
        LRESULT result = 0;
        if (CWindowHandler* const handler = m_handlers[next])
            Guarded([&] { handler->ProcessWindowMessage(message, 0, 0, result); });
    }
}

void HandlerChain::Release() {
    for (CWindowHandler* const handler : m_handlers) {
        if (handler)
            handler->UnsubclassWindow();
    }
}

} // namespace Toolkit
