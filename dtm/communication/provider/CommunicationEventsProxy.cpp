/*
 * Turns the frame's COM calls into calls of the target. Each method wraps its texts and goes
 * through Forward, which counts the calls in progress and keeps the link's idle event in step, so
 * that another thread can detach the target and know when the last call has left it.
 */
#include "dtm/communication/provider/CommunicationEventsProxy.h"

#include "dtm/base/CatchOrder.h"

#include <utility>

CCommunicationEventsProxy::CCommunicationEventsProxy(std::shared_ptr<Link> link)
    : m_link(std::move(link)) {}

// Ends the wait in which the events thread goes on serving messages for a sink that is still held.
CCommunicationEventsProxy::~CCommunicationEventsProxy() { m_link->released.Set(); }

template <class... Parameters, class... Arguments>
HRESULT CCommunicationEventsProxy::Forward(void (ICommunicationEvents::*event)(Parameters...),
                                           Arguments... arguments) {
    // Before the target is read: whoever detaches it then either waits for this call or is seen by it.
    if (++m_callsInProgress == 1)
        m_link->idle.Clear();
    // Read once into a local, so that a detach between the test and the call cannot turn the
    // pointer null.
    if (ICommunicationEvents* const target = m_link->target)
        LogErrors([&] { (target->*event)(arguments...); });
    // When the frame answers while the target is calling it, the count runs 1, 2, 1, 0, and idle
    // is set only at 0.
    if (--m_callsInProgress == 0)
        m_link->idle.Set();
    return S_OK;
}

HRESULT CCommunicationEventsProxy::OnAbort(BSTR communicationReference) {
    return Forward(&ICommunicationEvents::OnAbort, TextOf(communicationReference));
}

HRESULT CCommunicationEventsProxy::OnConnectResponse(BSTR invokeId, BSTR response) {
    return Forward(&ICommunicationEvents::OnResponse, TextOf(invokeId), TextOf(response), std::nullopt);
}

HRESULT CCommunicationEventsProxy::OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) {
    return Forward(&ICommunicationEvents::OnResponse, TextOf(invokeId), TextOf(response),
                   TextOf(parentInformation));
}

HRESULT CCommunicationEventsProxy::OnDisconnectResponse(BSTR invokeId, BSTR response) {
    return Forward(&ICommunicationEvents::OnResponse, TextOf(invokeId), TextOf(response), std::nullopt);
}

HRESULT CCommunicationEventsProxy::OnTransactionResponse(BSTR invokeId, BSTR response) {
    return Forward(&ICommunicationEvents::OnResponse, TextOf(invokeId), TextOf(response), std::nullopt);
}
