// The handlers that have subclassed one window.
#pragma once

#include "platform/threads/Messages.h"

#include <vector>

class CWindowHandler;

namespace Toolkit {

/// Handlers may come and go while a message passes.
class HandlerChain {
public:
    void Add(CWindowHandler& handler);
    void Remove(const CWindowHandler& handler);

    /// Asks the handlers from the latest on, until one takes the message.
    bool Offer(const MSG& message, LRESULT& result);
    /// Tells every handler, whatever the others answer or throw.
    void Announce(UINT message);
    /// Leaves all handlers without window.
    void Release();

private:
    std::vector<CWindowHandler*> m_handlers; // null where one has left, so that positions stay
};

} // namespace Toolkit
