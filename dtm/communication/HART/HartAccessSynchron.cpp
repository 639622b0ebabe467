#include "dtm/communication/HART/HartAccessSynchron.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IdGenerator.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/CommunicationError.h"
#include "dtm/communication/CommunicationProvider.h"
#include "dtm/communication/HART/HartXMLBuilder.h"
#include "dtm/communication/HART/HartXMLExtractor.h"
#include "platform/fdt/HartProtocol.h"

#include <algorithm>

namespace {

constexpr uint8_t ReadUniqueIdentifier = 0;
constexpr std::u16string_view Mask = u"***";

std::u16string AwaitResponse(CCommunicationProvider& provider, std::u16string_view invokeId) {
    PendingRequest completed;
    const WaitResult result = provider.WaitForResponse(completed, invokeId, INFINITE);
    if (result == WaitResult::AnotherWaits) // nobody will come for the answer
        provider.RemovePendingRequest(invokeId);
    if (result != WaitResult::Response || completed.aborted)
        throw CBaseException(ErrorCode::NoResponse,
                             CConversions::int_to_string(static_cast<int32_t>(result)));
    return std::move(completed.response);
}

void ValidateResponseXML(const std::u16string& response) {
    if (IsCommunicationError(response))
        throw CBaseException(ErrorCode::FdtCommunication, response);
}

/// The same, but the errors, which are logged, quote none of the answer's bytes.
void ValidateSecretResponseXML(const std::u16string& response) {
    const CBaseException error = KeepError([&] { ValidateResponseXML(response); });
    if (!error.IsSet())
        return;
    if (error.GetErrorCode() != ErrorCode::FdtCommunication)
        throw CBaseException(error.GetErrorCode(), std::u16string(Mask));
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(response);
    for (IXMLDOMNode& bytes : document.selectNodes(u"//@byteArray"))
        bytes.put_nodeValue(Mask);
    throw CBaseException(ErrorCode::FdtCommunication, document.xml());
}

/// The bytes with which a master addresses the device. 0 for a reply that lacks them.
uint64_t FindLongAddress(std::u16string_view identity) {
    const std::vector<uint8_t> bytes = CConversions::to_byte_array(identity);
    uint64_t address = 0;
    if (bytes.size() > 11)
        for (const size_t position : {1, 2, 9, 10, 11})
            address = address << 8 | bytes[position];
    return address;
}

} // namespace

void CHartAccessSynchron::SetConnectionParameters(std::u16string_view tag, uint8_t shortAddress,
                                                  std::u16string_view systemTag) {
    const std::lock_guard lock(m_lock);
    m_parameters = {std::u16string(tag), shortAddress, std::u16string(systemTag), {}};
}

void CHartAccessSynchron::SetShortAddress(uint8_t shortAddress) {
    const std::lock_guard lock(m_lock);
    m_parameters.shortAddress = shortAddress;
}

void CHartAccessSynchron::Connect(std::u16string_view tag, uint8_t shortAddress,
                                  std::u16string_view systemTag, const SchemaVersion& version) {
    {
        const std::lock_guard lock(m_lock);
        m_parameters = {std::u16string(tag), shortAddress, std::u16string(systemTag), version};
    }
    PassOnErrors([this] { Reconnect(); });
}

void CHartAccessSynchron::Reconnect() {
    PassOnErrors([this] {
        CCommunicationProvider& provider = Provider();
        provider.ClearAll();
        m_answering = 0;
        const auto [tag, shortAddress, systemTag, version] =
            LimitSchemaVersion(CHartXMLBuilder::GetBuilderSchemaVersion());

        const std::u16string invokeId = CIdGenerator::CreateGuid();
        provider.ConnectRequest(invokeId, HartProtocolId,
                                CHartXMLBuilder::BuildConnectRequest(tag, shortAddress, systemTag, version));
        ValidateResponseXML(AwaitResponse(provider, invokeId));
        if (provider.GetConnectionState() != ConnectionState::Connected)
            throw CBaseException(ErrorCode::NoConnection);
        LimitSchemaVersion(provider.GetParentFdtVersion());
    });
}

void CHartAccessSynchron::Disconnect() {
    PassOnErrors([this] {
        CCommunicationProvider& provider = Provider();
        const std::u16string invokeId = CIdGenerator::CreateGuid();
        provider.DisconnectRequest(
            invokeId, CHartXMLBuilder::BuildDisconnectRequest(provider.GetCommunicationReference()));
        ValidateResponseXML(AwaitResponse(provider, invokeId));
    });
}

std::u16string CHartAccessSynchron::DataExchange(uint8_t command, std::u16string_view request,
                                                 HartStatus& status) {
    return PassOnErrors([&] {
        if (command != ReadUniqueIdentifier && !MeetsAcceptedDevice(status))
            return std::u16string();
        CCommunicationProvider& provider = Provider();
        const std::u16string invokeId = CIdGenerator::CreateGuid();
        provider.TransactionRequest(invokeId, CHartXMLBuilder::BuildDataExchangeRequest(
                                                  command, provider.GetCommunicationReference(), request));
        const std::u16string response = AwaitResponse(provider, invokeId);
        if (command == CommandWithAccessCode)
            ValidateSecretResponseXML(response);
        else
            ValidateResponseXML(response);

        const CHartXMLExtractor extractor(response);
        const HartStatus answered = extractor.GetStatus();
        // A garbled request may come back under any number, and has no data that could be mistaken.
        if (!answered.IsCommunicationError()) {
            const uint8_t repliedTo = extractor.GetCommandNumber().value_or(command);
            if (repliedTo != command)
                throw CBaseException(ErrorCode::UnexpectedResponse, CConversions::byte_to_string(repliedTo));
        }
        status = answered;
        std::u16string reply = extractor.GetByteArray();
        if (command == ReadUniqueIdentifier && !reply.empty())
            m_answering = FindLongAddress(reply);
        return reply;
    });
}

bool CHartAccessSynchron::MeetsAcceptedDevice(HartStatus& status) {
    if (m_accepted == 0)
        return true;
    if (m_answering == 0)
        DataExchange(ReadUniqueIdentifier, {}, status);
    if (m_answering == 0 && status.IsBusy())
        return false;
    if (m_answering != m_accepted)
        throw CBaseException(ErrorCode::NoConnection);
    return true;
}

bool CHartAccessSynchron::AcceptDevice() {
    const uint64_t answering = m_answering;
    if (answering == 0)
        return false;
    const uint64_t before = m_accepted.exchange(answering);
    return before != 0 && before != answering;
}

void CHartAccessSynchron::Abort() {
    LogErrors([this] {
        CCommunicationProvider& provider = Provider();
        provider.Abort(CHartXMLBuilder::BuildAbort(provider.GetCommunicationReference()));
    });
}

bool CHartAccessSynchron::ObtainOwnership(uint32_t milliseconds) {
    return Provider().WaitForOwnership(milliseconds);
}

void CHartAccessSynchron::ReleaseOwnership() { Provider().ReleaseOwnership(); }

bool CHartAccessSynchron::IsConnected() const { return Provider().IsOnline(); }

CCommunicationProvider& CHartAccessSynchron::Provider() const {
    CCommunicationProvider* const provider = m_provider;
    if (!provider)
        throw CBaseException(ErrorCode::NotInitialized);
    return *provider;
}

CHartAccessSynchron::ConnectionParameters
CHartAccessSynchron::LimitSchemaVersion(const SchemaVersion& highest) {
    const std::lock_guard lock(m_lock);
    m_parameters.version = std::min(m_parameters.version, highest);
    return m_parameters;
}
