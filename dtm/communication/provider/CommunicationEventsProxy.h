// The sink on which the frame's channel answers.
#pragma once

#include "dtm/communication/provider/ICommunicationEvents.h"
#include "platform/com/Object.h"
#include "platform/fdt/IFdtCommunicationEvents.h"
#include "platform/fdt/IFdtCommunicationEvents2.h"
#include "platform/threads/Wait.h"

#include <atomic>
#include <memory>

/// Lives on the events thread, for as long as the frame keeps it: that can be longer than the DTM lives. It
/// passes each call to its target while it has one, logs what the target throws, and always answers S_OK.
class CCommunicationEventsProxy final : public ComObject<IFdtCommunicationEvents, IFdtCommunicationEvents2> {
public:
    /// What the sink shares with other threads. To detach the target, set it to null and wait for `idle`.
    struct Link {
        std::atomic<ICommunicationEvents*> target = nullptr;
        /// Set while no call is in progress.
        Event idle{Event::Reset::Manual, true};
        /// Set when the sink is gone.
        Event released{Event::Reset::Manual};
    };

    explicit CCommunicationEventsProxy(std::shared_ptr<Link> link);
    ~CCommunicationEventsProxy() override;

    HRESULT OnAbort(BSTR communicationReference) override;
    HRESULT OnConnectResponse(BSTR invokeId, BSTR response) override;
    HRESULT OnConnectResponse2(BSTR invokeId, BSTR parentInformation, BSTR response) override;
    HRESULT OnDisconnectResponse(BSTR invokeId, BSTR response) override;
    HRESULT OnTransactionResponse(BSTR invokeId, BSTR response) override;

private:
    template <class... Parameters, class... Arguments>
    HRESULT Forward(void (ICommunicationEvents::*event)(Parameters...), Arguments... arguments);

    const std::shared_ptr<Link> m_link;
    /// More than one when the frame answers while the target is calling it.
    int m_callsInProgress = 0;
};
