// The DTM's client of the frame's communication channel.
#pragma once

#include "dtm/base/DTMCondition.h"
#include "dtm/base/versions/SchemaVersion.h"
#include "dtm/communication/IOptimizable.h"
#include "dtm/communication/provider/ICommunicationEvents.h"
#include "dtm/communication/provider/ResponseQueue.h"
#include "platform/com/ComPtr.h"
#include "platform/fdt/IFdtCommunication.h"

#include <memory>
#include <mutex>

class CEventsThread;
class IDTMStatus;
class IFdtInterfaceAccess;

enum class ConnectionState { Aborted, Connected, Disconnected, Connecting, Disconnecting };

/// Sends requests on the caller's thread, takes the answers on an events thread of its own, and moves the DTM
/// between CommunicationSet, GoingOnline, Online and GoingOffline with the connection. Safe on any thread.
///
/// Connection state, DTM state and pending requests change together under one lock. The frame and the
/// observers of the DTM state are called only after it is left, and after the waiting thread has its answer:
/// they may call the DTM. That thread goes on meanwhile, so the frame can get a state event while it is
/// serving that thread's next call. It must not wait there for anything that needs the thread.
class CCommunicationProvider final : public IOptimizable, private ICommunicationEvents {
public:
    /// How long a request may stay unanswered once the communication is being released.
    static constexpr DWORD ReleaseGraceTime = 10000;

    CCommunicationProvider();
    CCommunicationProvider(const CCommunicationProvider&) = delete;
    CCommunicationProvider& operator=(const CCommunicationProvider&) = delete;
    ~CCommunicationProvider();

    /// Starts the events thread unless it runs. Without `access`, the status object must be one. Both must
    /// live until StopEventsThread. Errors: InvalidArgument, CreateThread.
    void Initialize(IDTMStatus* status, IFdtInterfaceAccess* access = nullptr);
    /// Call it before waiting for the thread that sends requests. From now on, a request that stays
    /// unanswered for the grace time fails, and so does every later one, at once: that thread will come to
    /// its end.
    void BeginRelease();
    /// Aborts the connection, ends a wait and leaves the DTM in CommunicationSet. The events thread runs on.
    /// Never throws.
    void Terminate();
    /// Leaves the provider uninitialized without calling the DTM or the frame. No answer reaches it
    /// afterwards; one that is being handled is waited for, with pumping. The destructor does it too, but the
    /// DTM base must not terminate under such an answer: call this first.
    ///
    /// The frame may release the DTM from inside a state notification, while the events thread waits for it.
    /// The owner, the COM object that holds provider and status, is then kept until that thread has left
    /// them.
    void StopEventsThread(IUnknown* owner = nullptr);

    bool IsInitialized() const;
    /// Initialized, and the DTM is in the state Online.
    bool IsOnline() const;
    ConnectionState GetConnectionState() const;
    /// Empty without a connection.
    std::u16string GetCommunicationReference() const;
    /// From the last connect answer; 0.0.0.0 for a channel of FDT 1.2.
    SchemaVersion GetParentFdtVersion() const;
    CResponseQueue& GetResponseQueue() { return m_queue; }

    /// Exclusive use of the channel for one thread; re-entrant. False when it could not be had in time.
    bool WaitForOwnership(DWORD milliseconds);
    void ReleaseOwnership();

    /// Keeps the calling thread's proxy of the frame's channel alive between requests.
    void BindToThread() override;
    void UnbindFromThread() override;

    // The requests return when the frame has accepted them; WaitForResponse brings the answer. Errors:
    // NotInitialized, RejectedByStateMachine, InvalidCommunicationPointer without a channel, RequestDenied or
    // ComException when the frame refuses, NoResponse when the release has given the channel up.

    /// Further error: AlreadyConnected.
    void ConnectRequest(std::u16string_view invokeId, std::u16string_view protocolId,
                        std::u16string_view document);
    /// Further error: InvalidCommunicationReference without a connection.
    void DisconnectRequest(std::u16string_view invokeId, std::u16string_view document);
    /// Further error: InvalidCommunicationReference without a connection.
    void TransactionRequest(std::u16string_view invokeId, std::u16string_view document, Keep keep = Keep::No);
    /// Has no answer. Every pending request completes as aborted.
    void Abort(std::u16string_view document);
    std::u16string GetSupportedProtocols();
    // These three always throw: NotSupported where the state would allow them.
    void SequenceBegin() const;
    void SequenceStart() const;
    void SequenceEnd() const;

    /// A request that times out is forgotten, unless it is kept: its late answer is dropped, and the state
    /// that a connect or disconnect had entered is left again.
    WaitResult WaitForResponse(PendingRequest& completed, std::u16string_view invokeId, DWORD milliseconds);
    /// Forgets a request in the same way.
    void RemovePendingRequest(std::u16string_view invokeId);
    /// Forgets all pending requests and uncollected answers in the same way.
    void ClearAll();

private:
    void OnAbort(std::u16string_view communicationReference) override;
    void OnResponse(std::u16string_view invokeId, std::u16string_view response,
                    std::optional<std::u16string_view> parentVersion) override;

    /// Holds the lock, and has the DTM's state changes delivered once it is left.
    class Transition;

    /// These two take the lock themselves and call out without it. The pointer is empty without a channel.
    ComPtr<IFdtCommunication> GetFrameCommunication() const;
    ComPtr<IFdtCommunicationEvents> GetEventsSink() const;
    [[noreturn]] void RefuseSequence(DTMCondition condition) const;
    /// Makes the frame's call for a pending request; takes the request back and throws unless it is accepted.
    template <class Call>
    void Send(const PendingRequest& request, Call call);
    void HandleConnectResponse(std::u16string_view invokeId, std::u16string_view response,
                               std::optional<std::u16string_view> parentVersion);
    void HandleDisconnectResponse(std::u16string_view invokeId, std::u16string_view response);

    // Under the lock; those that move the state, inside a Transition.
    void VerifyCondition(DTMCondition condition) const;
    void AddPendingRequest(const PendingRequest& request, const ComPtr<IFdtCommunication>& channel);
    void Enter(ConnectionState state);
    /// Also aborts the pending requests, which nobody will answer now. Never throws.
    void EndConnection(ConnectionState state, std::u16string_view reason = {});
    /// Leaves Connecting or Disconnecting when the request that would end it is no longer pending.
    void LeaveAbandonedState();

    CResponseQueue m_queue;
    Mutex m_ownership;

    /// Guards everything below; taken before the locks of the queue and the DTM state.
    mutable std::mutex m_lock;
    /// Both are null while it is not initialized.
    IDTMStatus* m_status = nullptr;
    IFdtInterfaceAccess* m_access = nullptr;
    ConnectionState m_state = ConnectionState::Disconnected;
    /// Held exactly in Connected and Disconnecting.
    std::u16string m_reference;
    SchemaVersion m_parentVersion;
    ComPtr<IFdtCommunication> m_boundCommunication;
    std::shared_ptr<CEventsThread> m_eventsThread;
};
