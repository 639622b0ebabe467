/*
 * Counts each thread's CoInitialize calls, so that the CoUninitialize that brings the count to
 * zero disconnects the thread's objects. A disconnection at the thread's end is requested once.
 */
#include "platform/com/Apartment.h"

#include "platform/com/ForeignObject.h"
#include "platform/threads/Messages.h"

#include <utility>

namespace {
thread_local int initialized = 0;
thread_local bool endIsKnown = false;
} // namespace

HRESULT CoInitialize() {
    if (initialized++ > 0)
        return S_FALSE;
    if (!std::exchange(endIsKnown, true))
        AtThreadEnd(ForeignObject::DisconnectThread);
    return S_OK;
}

void CoUninitialize() {
    if (initialized == 0 || --initialized > 0)
        return;
    ForeignObject::DisconnectThread();
}
