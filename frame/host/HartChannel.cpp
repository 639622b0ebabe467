/*
 * Queues the DTM's requests and answers them one at a time through messages to a window of its
 * own. Accept stores a request and posts WM_SERVE; ServeNext runs its service against the line and
 * keeps the answer as a function in m_answer; DeliverAnswer calls that, at once or when the timer
 * for the time on the line fires. While m_answer is set, no other request is served. A connection
 * exists as long as m_reference is not empty, and the later requests must name it.
 */
#include "frame/host/HartChannel.h"

#include "frame/host/Documents.h"
#include "frame/host/HartDocuments.h"
#include "platform/fdt/HartProtocol.h"
#include "platform/fdt/IFdtCommunicationEvents2.h"
#include "platform/text/Format.h"

#include <cmath>

namespace Host {
namespace {

constexpr UINT WM_SERVE = WM_USER;
/// Runs while an exchange is on the line.
constexpr WPARAM LineTimer = 1;

using SinkMethod = HRESULT (IFdtCommunicationEvents::*)(BSTR invokeId, BSTR response);

// The function holds its own sink, invoke id and text, because it can outlive both the request,
// which ServeNext destroys on return, and m_sink, which Disconnect clears before its answer goes
// out.
auto Deliver(const auto& request, SinkMethod method, std::u16string_view response) {
    return [sink = request.sink, invokeId = request.invokeId, method, text = Bstr(response)] {
        (sink.Get()->*method)(invokeId.Get(), text.Get());
    };
}

} // namespace

HartChannel::HartChannel(Simulation::HartLine& line, FrameVersion version, const Inspector& inspector)
    : m_line(&line)
    , m_inspector(&inspector)
    , m_version(version) {
    Create();
}

// The callback goes first, since DropConnection could otherwise still report through it.
// Afterwards the null line makes ConnectRequest refuse, and the empty sink makes Accept refuse, so
// neither reaches the null inspector. An answer that still waits is discarded.
void HartChannel::Close() {
    onAnsweredChanged = {};
    DropConnection();
    DestroyWindow();
    m_answer = nullptr;
    m_line = nullptr;
    m_inspector = nullptr;
}

void HartChannel::SetStalled(bool stalled) {
    m_stalled = stalled;
    // This restarts the queue when a stall ends; at the start of one, ServeNext simply returns. An
    // answer already on the line is delivered even during a stall.
    PostMessage(Handle(), WM_SERVE);
}

void HartChannel::AbortConnection() {
    if (!IsConnected())
        return;
    // Both are copied because DropConnection clears them. The sink is told last, so a DTM that
    // calls back from OnAbort finds the old connection gone.
    const ComPtr<IFdtCommunicationEvents> sink = m_sink;
    const Bstr reference(m_reference);
    DropConnection();
    sink->OnAbort(reference.Get());
}

// Waiting requests are forgotten without an answer. m_answer is left alone: what is already on the
// line still goes to the sink that it holds.
void HartChannel::DropConnection() {
    m_reference.clear();
    m_requests.clear();
    m_sink = {};
    SetAnswered(true);
}

HRESULT HartChannel::Abort(BSTR) {
    if (m_inspector)
        m_inspector->CheckThread();
    DropConnection();
    return S_OK;
}

HRESULT HartChannel::ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId,
                                    BSTR request, VARIANT_BOOL* result) {
    *result = VARIANT_FALSE;
    if (!m_line || TextOf(protocolId) != HartProtocolId)
        return S_OK;
    // Must come before Accept, which refuses while there is no sink. For the same reason the other
    // requests are refused until a connect request has come.
    m_sink = sink;
    return Accept(&HartChannel::Connect, invokeId, request, result);
}

HRESULT HartChannel::DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    return Accept(&HartChannel::Disconnect, invokeId, request, result);
}

HRESULT HartChannel::TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    return Accept(&HartChannel::Exchange, invokeId, request, result);
}

HRESULT HartChannel::GetSupportedProtocols(BSTR* protocols) {
    const IXMLDOMNode root = NewDocument(u"DTMProtocolsSchema");
    AddElement(AddElement(root, u"fdt:BusCategories"), u"fdt:BusCategory",
               {{u"busCategory", HartProtocolId}, {u"busCategoryName", u"HART"}});
    *protocols = SysAllocString(root.xml());
    return S_OK;
}

HRESULT HartChannel::Accept(Service service, BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    *result = VARIANT_FALSE;
    // Also guards the inspector below: Close clears both pointers, and ConnectRequest sets no sink
    // once the line is null.
    if (!m_sink)
        return S_OK;
    m_inspector->CheckThread();
    m_requests.push_back(
        {service, m_sink, Bstr(TextOf(invokeId)), m_inspector->Read(TextOf(request), HartSchema)});
    // Serving waits for the message loop, so the DTM gets its result here before the response to
    // this request arrives.
    PostMessage(Handle(), WM_SERVE);
    *result = VARIANT_TRUE;
    return S_OK;
}

bool HartChannel::ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) {
    if (message == WM_SERVE)
        ServeNext();
    else if (message == WM_TIMER)
        DeliverAnswer();
    else
        return false;
    return true;
}

// Surplus WM_SERVE messages have no effect, as a stall, an answer on the line or an empty queue
// ends the call. SetStalled and DeliverAnswer post again when the reason may have passed.
void HartChannel::ServeNext() {
    if (m_stalled || m_answer || m_requests.empty())
        return;
    // Moved out of the queue before it is served, because Disconnect clears m_requests and still
    // needs its request afterwards.
    const Request request = std::move(m_requests.front());
    m_requests.pop_front();
    const auto before = m_line->GetTraffic().Duration();
    m_answer = (this->*request.service)(request);
    if (m_speed == LineSpeed::Instant)
        return DeliverAnswer();
    // The wait is what the service added to the duration of the line's traffic, rounded up to
    // whole milliseconds: 151.3 becomes 152.
    const std::chrono::duration<double, std::milli> onTheLine = m_line->GetTraffic().Duration() - before;
    SetTimer(Handle(), LineTimer, static_cast<DWORD>(std::ceil(onTheLine.count())));
}

void HartChannel::DeliverAnswer() {
    // A window timer repeats until it is killed.
    KillTimer(Handle(), LineTimer);
    if (!m_requests.empty())
        PostMessage(Handle(), WM_SERVE);
    // m_answer is emptied before the call, so the channel is no longer busy with it if the DTM
    // sends a request or dispatches messages meanwhile, and Close cannot destroy the function
    // while it runs. Nothing here touches the channel after the call.
    if (const Answer answer = std::exchange(m_answer, nullptr))
        answer();
}

HartChannel::Answer HartChannel::Connect(const Request& request) {
    m_shortAddress = ValueOf(request.document, u"//@shortAddress");
    // If the line does not connect, the reference stays empty; IsConnected is then false and the
    // answer becomes "noConnection".
    m_reference = m_line->Connect() ? GuidToText(UuidCreate()) : u"";
    const auto sink2 =
        m_version == FrameVersion::Fdt_1_2 ? nullptr : request.sink.As<IFdtCommunicationEvents2>();
    // The connection may be aborted while the answer is on the line, before the DTM knows its reference.
    return [this, sink = request.sink, sink2, invokeId = request.invokeId] {
        const Bstr response(IsConnected() ? ConnectResponse(m_reference)
                                          : CommunicationErrorResponse(u"noConnection"));
        if (sink2)
            sink2->OnConnectResponse2(invokeId.Get(), Bstr(FrameVersionDocument()).Get(), response.Get());
        else
            sink->OnConnectResponse(invokeId.Get(), response.Get());
    };
}

HartChannel::Answer HartChannel::Disconnect(const Request& request) {
    const auto method = &IFdtCommunicationEvents::OnDisconnectResponse;
    if (!NamesTheConnection(request))
        return Deliver(request, method, CommunicationErrorResponse(u"invalidCommunicationReference"));
    // Built first, since DropConnection clears m_reference.
    const std::u16string response = DisconnectResponse(m_reference);
    DropConnection();
    return Deliver(request, method, response);
}

HartChannel::Answer HartChannel::Exchange(const Request& request) {
    const auto method = &IFdtCommunicationEvents::OnTransactionResponse;
    if (!NamesTheConnection(request))
        return Deliver(request, method, CommunicationErrorResponse(u"invalidCommunicationReference"));
    const std::optional<HartRequest> hart = ReadDataExchangeRequest(request.document);
    if (!hart)
        return Deliver(request, method, CommunicationErrorResponse(u"unknownError"));

    const std::optional<Simulation::Telegram> reply = m_line->Exchange(hart->command, hart->data);
    // When the line goes down during the exchange, the DTM gets OnAbort in place of a transaction
    // response. By the time of delivery it may have ended the connection itself; then
    // AbortConnection does nothing.
    if (!m_line->IsConnected())
        return [this] { AbortConnection(); };
    // To a HART master, a reply to another command is no reply.
    const bool isAnswered = reply && reply->command == hart->command;
    // A reply that reports a communication error counts as unanswered here, yet is still passed on
    // to the DTM below.
    SetAnswered(isAnswered && !reply->IsCommunicationError(), isAnswered && IsOtherIdentity(*reply));
    if (!isAnswered)
        return Deliver(request, method, CommunicationErrorResponse(u"timeout"));
    return Deliver(request, method, DataExchangeResponse(m_reference, *reply));
}

void HartChannel::SetAnswered(bool answered, bool isOtherDevice) {
    const bool changed = answered != m_isAnswered || isOtherDevice != m_isOtherDevice;
    m_isAnswered = answered;
    m_isOtherDevice = isOtherDevice;
    // Runs after both flags are set, so the callback reads the new state; setting the same values
    // again is silent.
    if (changed && onAnsweredChanged)
        onAnsweredChanged();
}

// Only a reply to command 0 with at least three data bytes can tell. Bytes 1 and 2 are compared as
// decimal text: 0x14 and 0x2E give "20 46".
bool HartChannel::IsOtherIdentity(const Simulation::Telegram& reply) const {
    constexpr uint8_t readUniqueIdentifier = 0;
    return reply.command == readUniqueIdentifier && reply.data.size() > 2 && !m_expectedDevice.empty() &&
           FormatText(u"%d %d", {reply.data[1], reply.data[2]}) != m_expectedDevice;
}

bool HartChannel::NamesTheConnection(const Request& request) const {
    // Without a connection m_reference is empty and would equal an empty reference in the request,
    // hence the first test.
    return IsConnected() && ValueOf(request.document, u"/FDT/*/@communicationReference") == m_reference;
}

} // namespace Host
