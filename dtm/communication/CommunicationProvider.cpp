#include "dtm/communication/CommunicationProvider.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/base/xml/CommunicationError.h"
#include "dtm/communication/IFdtInterfaceAccess.h"
#include "dtm/communication/provider/ConnectionDocuments.h"
#include "dtm/communication/provider/EventsThread.h"
#include "dtm/documents/FdtTexts.h"

#include <utility>

namespace {

/// How long Terminate lets the events thread go on telling the frame that the connection has ended. It is
/// limited because the frame may be waiting, inside that very call, for the release to finish.
constexpr DWORD LastAnswerTimeout = 2000;

DTMState DtmStateOf(ConnectionState state) {
    switch (state) {
    case ConnectionState::Connecting:
        return DTMState::GoingOnline;
    case ConnectionState::Connected:
        return DTMState::Online;
    case ConnectionState::Disconnecting:
        return DTMState::GoingOffline;
    case ConnectionState::Disconnected:
    case ConnectionState::Aborted:
        break;
    }
    return DTMState::CommunicationSet;
}

bool IsDown(ConnectionState state) { return DtmStateOf(state) == DTMState::CommunicationSet; }

void CheckFrameResult(HRESULT result) {
    if (FAILED(result))
        throw CBaseException(ErrorCode::ComException, CConversions::long_to_string(result));
}

void RequireChannel(const ComPtr<IFdtCommunication>& channel) {
    if (!channel)
        throw CBaseException(ErrorCode::InvalidCommunicationPointer);
}

} // namespace

class CCommunicationProvider::Transition {
public:
    explicit Transition(CCommunicationProvider& provider)
        : m_lock(provider.m_lock)
        , m_status(provider.m_status) {}
    Transition(const Transition&) = delete;
    Transition& operator=(const Transition&) = delete;
    ~Transition() {
        Unlock();
        if (m_status)
            LogErrors([this] { m_status->DeliverStateChanges(); });
    }

    /// For a call to the frame that is due before the observers are told.
    void Unlock() {
        if (m_lock)
            m_lock.unlock();
    }

private:
    std::unique_lock<std::mutex> m_lock;
    IDTMStatus* const m_status;
};

CCommunicationProvider::CCommunicationProvider() = default;

CCommunicationProvider::~CCommunicationProvider() { StopEventsThread(); }

// Start and end

void CCommunicationProvider::Initialize(IDTMStatus* status, IFdtInterfaceAccess* access) {
    PassOnErrors([&] {
        if (!status)
            throw CBaseException(ErrorCode::InvalidArgument, u"poDTMStatus == NULL");
        if (!access)
            access = dynamic_cast<IFdtInterfaceAccess*>(status);
        if (!access)
            throw CBaseException(ErrorCode::InvalidArgument);

        std::shared_ptr<CEventsThread> thread; // one that is replaced ends after the lock is left
        if (!GetEventsSink())
            thread = std::make_shared<CEventsThread>(static_cast<ICommunicationEvents&>(*this));

        const std::lock_guard lock(m_lock);
        if (thread)
            m_eventsThread.swap(thread);
        m_queue.Enable();
        m_status = status;
        m_access = access;
    });
}

void CCommunicationProvider::BeginRelease() { m_queue.DisableAfterSilence(ReleaseGraceTime); }

void CCommunicationProvider::Terminate() {
    const auto channel = LogErrors(ComPtr<IFdtCommunication>(), [this] { return GetFrameCommunication(); });
    std::shared_ptr<CEventsThread> eventsThread;
    {
        Transition transition(*this);
        if (!m_status)
            return;
        // A request on a connection ends as aborted; a connect that is still pending, as given up.
        const std::u16string reference = m_reference;
        if (!reference.empty())
            m_queue.AbortPendingRequests();
        m_queue.Disable();
        m_queue.Clear();
        EndConnection(ConnectionState::Disconnected);
        m_status = nullptr;
        m_access = nullptr;
        eventsThread = m_eventsThread;
        transition.Unlock();

        if (channel && !reference.empty())
            LogErrors([&] { channel->Abort(Bstr(BuildAbortDocument(reference)).Get()); });
    }
    UnbindFromThread();
    if (eventsThread)
        eventsThread->WaitUntilIdle(LastAnswerTimeout);
}

void CCommunicationProvider::StopEventsThread(IUnknown* owner) {
    std::shared_ptr<CEventsThread> thread;
    {
        const std::lock_guard lock(m_lock);
        thread.swap(m_eventsThread);
        // Without Terminate before, the connection is only forgotten: the DTM may be half destroyed.
        m_queue.Disable();
        m_status = nullptr;
        m_access = nullptr;
        m_state = ConnectionState::Disconnected;
        m_reference.clear();
    }
    if (thread)
        thread->Stop(owner);
}

// What any thread may ask

bool CCommunicationProvider::IsInitialized() const {
    const std::lock_guard lock(m_lock);
    return m_status != nullptr;
}

bool CCommunicationProvider::IsOnline() const {
    const std::lock_guard lock(m_lock);
    return m_status && m_status->GetCurrentState() == DTMState::Online;
}

ConnectionState CCommunicationProvider::GetConnectionState() const {
    const std::lock_guard lock(m_lock);
    return m_state;
}

std::u16string CCommunicationProvider::GetCommunicationReference() const {
    const std::lock_guard lock(m_lock);
    return m_reference;
}

SchemaVersion CCommunicationProvider::GetParentFdtVersion() const {
    const std::lock_guard lock(m_lock);
    return m_parentVersion;
}

bool CCommunicationProvider::WaitForOwnership(DWORD milliseconds) {
    return WaitForSingleObject(m_ownership, milliseconds) == WAIT_OBJECT_0;
}

void CCommunicationProvider::ReleaseOwnership() { m_ownership.Release(); }

// The interfaces, for the calling thread

void CCommunicationProvider::BindToThread() {
    ComPtr<IFdtCommunication> channel = GetFrameCommunication();
    const std::lock_guard lock(m_lock);
    std::swap(m_boundCommunication, channel);
}

void CCommunicationProvider::UnbindFromThread() {
    ComPtr<IFdtCommunication> channel; // released after the lock is left
    const std::lock_guard lock(m_lock);
    std::swap(m_boundCommunication, channel);
}

ComPtr<IFdtCommunication> CCommunicationProvider::GetFrameCommunication() const {
    std::unique_lock lock(m_lock);
    IFdtInterfaceAccess* const access = m_access;
    lock.unlock();
    return access ? access->GetFdtCommunication() : nullptr;
}

ComPtr<IFdtCommunicationEvents> CCommunicationProvider::GetEventsSink() const {
    std::unique_lock lock(m_lock);
    const std::shared_ptr<CEventsThread> thread = m_eventsThread;
    lock.unlock();
    return thread ? thread->GetEventsSink() : nullptr;
}

// Requests

template <class Call>
void CCommunicationProvider::Send(const PendingRequest& request, Call call) {
    CBaseException error = KeepError([&] {
        VARIANT_BOOL accepted = VARIANT_FALSE;
        CheckFrameResult(call(Bstr(request.invokeId).Get(), &accepted));
        if (accepted != VARIANT_TRUE)
            throw CBaseException(ErrorCode::RequestDenied);
    });
    if (!error.IsSet())
        return;

    RemovePendingRequest(request.invokeId);
    if (request.kind == RequestKind::Connect) { // the frame may have answered before it refused
        const Transition transition(*this);
        EndConnection(ConnectionState::Disconnected);
    }
    error.Throw();
}

void CCommunicationProvider::ConnectRequest(std::u16string_view invokeId, std::u16string_view protocolId,
                                            std::u16string_view document) {
    PassOnErrors([&] {
        const PendingRequest request{RequestKind::Connect, std::u16string(invokeId)};
        const auto channel = GetFrameCommunication();
        const auto sink = GetEventsSink();
        {
            const Transition transition(*this);
            VerifyCondition(DTMCondition::ConnectRequest);
            if (!m_reference.empty())
                throw CBaseException(ErrorCode::AlreadyConnected);
            if (!sink)
                throw CBaseException(ErrorCode::InvalidCommunicationPointer);
            AddPendingRequest(request, channel);
        }
        Send(request, [&](BSTR id, VARIANT_BOOL* accepted) {
            return channel->ConnectRequest(sink.Get(), id, Bstr(protocolId).Get(), Bstr(document).Get(),
                                           accepted);
        });
    });
}

void CCommunicationProvider::DisconnectRequest(std::u16string_view invokeId, std::u16string_view document) {
    PassOnErrors([&] {
        const PendingRequest request{RequestKind::Disconnect, std::u16string(invokeId)};
        const auto channel = GetFrameCommunication();
        {
            const Transition transition(*this);
            VerifyCondition(DTMCondition::DisconnectRequest);
            AddPendingRequest(request, channel);
        }
        Send(request, [&](BSTR id, VARIANT_BOOL* accepted) {
            return channel->DisconnectRequest(id, Bstr(document).Get(), accepted);
        });
    });
}

void CCommunicationProvider::TransactionRequest(std::u16string_view invokeId, std::u16string_view document,
                                                Keep keep) {
    PassOnErrors([&] {
        const PendingRequest request{RequestKind::Transaction, std::u16string(invokeId), keep};
        const auto channel = GetFrameCommunication();
        {
            const std::lock_guard lock(m_lock);
            VerifyCondition(DTMCondition::TransactionRequest);
            AddPendingRequest(request, channel);
        }
        Send(request, [&](BSTR id, VARIANT_BOOL* accepted) {
            return channel->TransactionRequest(id, Bstr(document).Get(), accepted);
        });
    });
}

void CCommunicationProvider::Abort(std::u16string_view document) {
    PassOnErrors([&] {
        const auto channel = GetFrameCommunication();
        Transition transition(*this);
        VerifyCondition(DTMCondition::Abort);
        RequireChannel(channel);
        // Before the frame's call: a thread that wakes must not send its next request on this connection.
        EndConnection(ConnectionState::Disconnected);
        transition.Unlock();
        channel->Abort(Bstr(document).Get());
    });
}

std::u16string CCommunicationProvider::GetSupportedProtocols() {
    return PassOnErrors([this] {
        const auto channel = GetFrameCommunication();
        {
            const std::lock_guard lock(m_lock);
            VerifyCondition(DTMCondition::GetSupportedProtocols);
        }
        RequireChannel(channel);
        Bstr protocols;
        CheckFrameResult(channel->GetSupportedProtocols(protocols.Out()));
        return protocols.Text();
    });
}

void CCommunicationProvider::SequenceBegin() const {
    PassOnErrors([this] { RefuseSequence(DTMCondition::SequenceBegin); });
}

void CCommunicationProvider::SequenceStart() const {
    PassOnErrors([this] { RefuseSequence(DTMCondition::SequenceStart); });
}

void CCommunicationProvider::SequenceEnd() const {
    PassOnErrors([this] { RefuseSequence(DTMCondition::SequenceEnd); });
}

void CCommunicationProvider::RefuseSequence(DTMCondition condition) const {
    const std::lock_guard lock(m_lock);
    VerifyCondition(condition);
    throw CBaseException(ErrorCode::NotSupported);
}

WaitResult CCommunicationProvider::WaitForResponse(PendingRequest& completed, std::u16string_view invokeId,
                                                   DWORD milliseconds) {
    const WaitResult result = m_queue.Wait(completed, invokeId, milliseconds);
    if (result != WaitResult::Response) {
        const Transition transition(*this);
        LeaveAbandonedState();
    }
    return result;
}

void CCommunicationProvider::RemovePendingRequest(std::u16string_view invokeId) {
    const Transition transition(*this);
    m_queue.Discard(invokeId);
    LeaveAbandonedState();
}

void CCommunicationProvider::ClearAll() {
    const Transition transition(*this);
    m_queue.Clear();
    LeaveAbandonedState();
}

// Answers, on the events thread

void CCommunicationProvider::OnResponse(std::u16string_view invokeId, std::u16string_view response,
                                        std::optional<std::u16string_view> parentVersion) {
    // The request decides what the answer means, even if the channel calls the wrong method of the sink.
    const std::optional<RequestKind> kind = m_queue.FindPendingRequest(invokeId);
    if (kind == RequestKind::Transaction)
        m_queue.Deliver(invokeId, response);
    else if (kind == RequestKind::Connect)
        HandleConnectResponse(invokeId, response, parentVersion);
    else if (kind == RequestKind::Disconnect)
        HandleDisconnectResponse(invokeId, response);
}

// These two deliver first, so that the waiter has its answer even when the state move throws. It cannot see
// the old state: reading the state takes the lock.

void CCommunicationProvider::HandleConnectResponse(std::u16string_view invokeId, std::u16string_view response,
                                                   std::optional<std::u16string_view> parentVersion) {
    const auto version = parentVersion ? ExtractParentVersion(*parentVersion) : SchemaVersion{};
    std::u16string reference = ExtractCommunicationReference(response);

    const Transition transition(*this);
    if (!m_queue.Deliver(invokeId, response))
        return;
    m_parentVersion = version.value_or(m_parentVersion);
    if (reference.empty())
        return EndConnection(ConnectionState::Disconnected);
    try {
        Enter(ConnectionState::Connected);
    } catch (...) {
        EndConnection(ConnectionState::Disconnected);
        throw;
    }
    m_reference = std::move(reference);
}

void CCommunicationProvider::HandleDisconnectResponse(std::u16string_view invokeId,
                                                      std::u16string_view response) {
    const bool failed = HasCommunicationError(response);

    const Transition transition(*this);
    if (!m_queue.Deliver(invokeId, response))
        return;
    if (failed)
        LeaveAbandonedState();
    else
        EndConnection(ConnectionState::Disconnected);
}

void CCommunicationProvider::OnAbort(std::u16string_view communicationReference) {
    std::unique_lock lock(m_lock);
    const IDTMStatus* const status = m_status;
    lock.unlock();
    if (!status)
        return;
    const std::u16string reason = LogErrors(std::u16string(), [status] {
        return BuildCommunicationErrorDocument(CommunicationErrorToString(CommunicationError::Abort),
                                               status->GetLogText());
    });

    const Transition transition(*this);
    if (!IsDown(m_state) && communicationReference == m_reference)
        EndConnection(ConnectionState::Aborted, reason);
}

// Under the lock

void CCommunicationProvider::VerifyCondition(DTMCondition condition) const {
    if (!m_status)
        throw CBaseException(ErrorCode::NotInitialized);
    m_status->VerifyCondition(condition);
}

void CCommunicationProvider::AddPendingRequest(const PendingRequest& request,
                                               const ComPtr<IFdtCommunication>& channel) {
    if (request.kind != RequestKind::Connect && m_reference.empty())
        throw CBaseException(ErrorCode::InvalidCommunicationReference);
    RequireChannel(channel);
    // What cannot be answered is not sent: it might change the device without anybody knowing.
    if (!m_queue.AddPendingRequest(request))
        throw CBaseException(ErrorCode::NoResponse,
                             CConversions::int_to_string(static_cast<int32_t>(WaitResult::Disabled)));
    if (request.kind == RequestKind::Transaction)
        return;
    try {
        Enter(request.kind == RequestKind::Connect ? ConnectionState::Connecting
                                                   : ConnectionState::Disconnecting);
    } catch (...) {
        m_queue.Discard(request.invokeId);
        throw;
    }
}

void CCommunicationProvider::Enter(ConnectionState state) {
    m_status->StoreState(DtmStateOf(state), {});
    m_state = state;
}

void CCommunicationProvider::EndConnection(ConnectionState state, std::u16string_view reason) {
    m_reference.clear();
    // Without a connection the DTM may have left CommunicationSet already, and must not be brought back.
    if (!IsDown(std::exchange(m_state, state)))
        LogErrors([&] { m_status->StoreState(DTMState::CommunicationSet, reason); });
    // After the move: who hears that a transfer has failed may take the channel back at once.
    m_queue.AbortPendingRequests();
}

void CCommunicationProvider::LeaveAbandonedState() {
    if (m_state == ConnectionState::Connecting && !m_queue.HasPendingRequest(RequestKind::Connect))
        EndConnection(ConnectionState::Disconnected);
    else if (m_state == ConnectionState::Disconnecting && !m_queue.HasPendingRequest(RequestKind::Disconnect))
        LogErrors([this] { Enter(ConnectionState::Connected); });
}
