#include "dtm/communication/Channel.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/base/Logger.h"
#include "dtm/base/Paths.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/base/StringUtilities.h"
#include "dtm/communication/channel/IChannelCommunicationHandler.h"
#include "dtm/communication/topology/DTMProxy.h"
#include "dtm/communication/topology/DtmDeviceList.h"

#include <algorithm>
#include <utility>

namespace {

constexpr HRESULT Refusal(ErrorCode code) { return HresultFromErrorCode(static_cast<uint16_t>(code)); }

constexpr std::u16string_view NoFailSafeData =
    u"<?xml version='1.0'?>"
    u"<FDT xmlns='x-schema:FDTFailSafeDataSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' />";

} // namespace

CChannel::CChannel(std::weak_ptr<IChannelOwner> owner, const ChannelSetup& setup)
    : m_owner(std::move(owner))
    , m_setup(setup)
    , m_parameters(setup.capabilities) {}

void* CChannel::FindInterface(const GUID& id) {
    uint32_t needsOneOf = 0;
    if (id == IFdtCommunication::iid || id == IFdtFunctionBlockData::iid)
        needsOneOf = CommunicationChannel | ModuleSlot;
    else if (id == IFdtChannelSubTopology::iid || id == IFdtChannelSubTopology2::iid ||
             id == IFdtChannelScan::iid)
        needsOneOf = CommunicationChannel;
    const bool offered = needsOneOf == 0 || (m_setup.capabilities & needsOneOf) != 0;
    return offered ? ComObject::FindInterface(id) : nullptr;
}

// What the methods share

template <class Body>
HRESULT CChannel::Run(Body body, const Place& place) const {
    LogErrors(body, LogText(), place);
    return S_OK;
}

template <class Body>
HRESULT CChannel::Answer(VARIANT_BOOL* result, Body body, const Place& place) const {
    if (!result)
        return E_POINTER;
    *result = CConversions::bool_to_VARIANT_BOOL(LogErrors(false, body, LogText(), place));
    return S_OK;
}

template <class Body>
HRESULT CChannel::Answer(BSTR* result, Body body, const Place& place) const {
    if (!result)
        return E_POINTER;
    *result = SysAllocString(LogErrors(std::u16string(), body, LogText(), place));
    return S_OK;
}

std::shared_ptr<IChannelOwner> CChannel::Owner() const {
    std::shared_ptr<IChannelOwner> owner = m_owner.lock();
    if (!owner)
        throw CBaseException(ErrorCode::NotInitialized);
    return owner;
}

void CChannel::VerifyCondition(DTMCondition condition) const {
    Owner()->GetDTMStatus().VerifyCondition(condition);
}

IChannelCommunicationHandler& CChannel::CommunicationHandler(DTMCondition condition) const {
    VerifyCondition(condition);
    if (!m_setup.communicationHandler)
        throw CBaseException(ErrorCode::NotInitialized);
    return *m_setup.communicationHandler;
}

void CChannel::RequireProtocol(std::u16string_view protocolId) const {
    if (!m_protocols.IsProtocolSupported(protocolId))
        throw CBaseException(ErrorCode::ProtocolNotSupported, std::u16string(protocolId));
}

std::u16string CChannel::LogText() const {
    const std::shared_ptr<IChannelOwner> owner = m_owner.lock();
    return owner ? owner->GetDTMStatus().GetLogText() : std::u16string();
}

void CChannel::LogWarning(std::u16string_view message, std::u16string_view detail, const Place& place) const {
    GetLogger().Log(LOG_LEVEL_WARNING, LogText(), FormatSourceLocation(place), message, detail);
}

// IChannelConfiguration

HRESULT CChannel::SetParameterXML(BSTR document) {
    if (m_parameters.GetId().empty())
        return Refusal(ErrorCode::NotInitialized);
    VARIANT_BOOL isProtected = VARIANT_FALSE;
    IsChannelProtected(&isProtected);
    if (isProtected == VARIANT_TRUE)
        return Refusal(ErrorCode::ChannelProtected);

    HRESULT result = Refusal(ErrorCode::InvalidXml);
    Run([&] {
        m_parameters.SetDocument(Owner()->GetRepository(), CChannelParameters::ValidateChannelParameters(
                                                               TextOf(document), Validation::Off));
        result = S_OK;
    });
    return result;
}

HRESULT CChannel::GetParameterXML(BSTR* document) {
    if (document && m_parameters.GetId().empty())
        return Refusal(ErrorCode::NotInitialized);
    return Answer(document, [this] { return m_parameters.GetXML(Owner()->GetRepository()); });
}

HRESULT CChannel::IsChannelProtected(VARIANT_BOOL* isProtected) {
    return Answer(isProtected, [this] { return m_parameters.IsProtected(Owner()->GetRepository()); });
}

HRESULT CChannel::GetCapabilities(uint32_t* capabilities) {
    if (!capabilities)
        return E_POINTER;
    *capabilities = m_setup.capabilities;
    return S_OK;
}

HRESULT CChannel::GetChannelId(BSTR* id) {
    return Answer(id, [this] { return m_parameters.GetId(); });
}

HRESULT CChannel::SetChannelId(BSTR id) {
    if (TextOf(id) == m_parameters.GetId())
        return S_OK;
    if (m_parameters.GetId().empty())
        return Run([&] { m_parameters.SetId(Owner()->GetRepository(), TextOf(id)); });
    LogWarning(u"Channel ID ignored. Already set!", TextOf(id));
    return S_OK;
}

HRESULT CChannel::GetChannelTag(BSTR* tag) {
    return Answer(tag, [this] { return m_parameters.GetTag(Owner()->GetRepository()); });
}

HRESULT CChannel::SetChannelTag(BSTR tag) {
    return Run([&] { m_parameters.SetTag(Owner()->GetRepository(), TextOf(tag)); });
}

HRESULT CChannel::GetSupportedProtocolsXML(BSTR* document) {
    if (document && m_protocols.IsEmpty())
        return Refusal(ErrorCode::NotInitialized);
    return Answer(document, [this] {
        std::u16string list = m_protocols.GetXML();
        // An invalid list is logged, and handed out all the same.
        Run([&] { GetXMLLoader().Validate(u"CChannel::GetSupportedProtocolsXML", list, Validation::On); });
        return list;
    });
}

HRESULT CChannel::AddSupportedProtocol(BSTR protocolId, BSTR name) {
    return Run([&] { m_protocols.Add(TextOf(protocolId), TextOf(name)); });
}

// IFdtChannel

HRESULT CChannel::GetChannelPath(BSTR* path) {
    return Answer(path, [this] {
        VerifyCondition(DTMCondition::FdtChannel);
        return CombineUrlPath(Owner()->GetDTMStatus().GetSystemTag(), m_parameters.GetId());
    });
}

HRESULT CChannel::GetChannelParameters(BSTR /*parameterPath*/, BSTR protocolId, BSTR* document) {
    return Answer(document, [&]() -> std::u16string {
        VerifyCondition(DTMCondition::FdtChannel);
        if (m_setup.topologyHandler) {
            std::u16string own =
                m_setup.topologyHandler->GetChannelParameters(m_parameters.GetId(), TextOf(protocolId));
            if (CStringUtilities::Equals(own, u"UNSUPPORTED", LetterCase::Ignore))
                return {};
            if (!own.empty())
                return own;
        }
        if (m_protocols.IsProtocolSupported(TextOf(protocolId)))
            return m_parameters.GetId().empty() ? u"" : m_parameters.GetXML(Owner()->GetRepository());
        LogWarning(u"Protocol is not supported. Did you forget to call AddSupportedProtocol()?",
                   TextOf(protocolId));
        return m_parameters.GetTemplateXML(Owner()->GetRepository());
    });
}

HRESULT CChannel::SetChannelParameters(BSTR /*parameterPath*/, BSTR protocolId, BSTR document,
                                       VARIANT_BOOL* result) {
    if (!result)
        return E_POINTER;
    const std::shared_ptr<IChannelOwner> owner = m_owner.lock();
    bool locked = false;
    Answer(result, [&] {
        VerifyCondition(DTMCondition::FdtChannel);
        locked = owner->AcquireDataSetLock();
        if (!locked)
            throw CBaseException(ErrorCode::LockDataSet);
        TakeChannelParameters(TextOf(protocolId), TextOf(document));
        owner->GetNotification().SignalSaveRequest();
        return true;
    });
    if (locked)
        Run([&] { owner->ReleaseDataSetLock(); });
    if (owner && *result != VARIANT_TRUE)
        Run([&] { owner->GetNotification().SignalError(u"SetChannelParameters failed!"); });
    return S_OK;
}

/// The frame's document changes the stored properties only, also those of a protected channel.
void CChannel::TakeChannelParameters(std::u16string_view protocolId, std::u16string_view text) {
    const std::u16string& id = m_parameters.GetId();
    const IXMLDOMDocument2 document = CChannelParameters::ValidateChannelParameters(text, Validation::On);
    if (CChannelParameters::ReadDocumentId(document) != id)
        throw CBaseException(ErrorCode::InvalidXml, std::u16string(text));
    if (m_setup.topologyHandler && !m_setup.topologyHandler->SetChannelParameters(id, protocolId, text))
        throw CBaseException(ErrorCode::ChannelParametersNotAccepted, id);
    RequireProtocol(protocolId);
    m_parameters.StorePropertiesFromDocument(Owner()->GetRepository(), document);
}

// IFdtChannelSubTopology, IFdtChannelSubTopology2

HRESULT CChannel::ScanRequest(BSTR invokeId, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        return CommunicationHandler(DTMCondition::SubTopologyScanRequest)
            .SubTopologyScanRequest(TextOf(invokeId), m_setup.index);
    });
}

HRESULT CChannel::ValidateAddChild(BSTR childSystemTag, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        VerifyCondition(DTMCondition::ValidateAddChild);
        const auto owner = Owner();
        CDTMProxy child(&owner->GetContainerServices(), TextOf(childSystemTag));
        if (std::ranges::none_of(child.GetRequiredProtocols(),
                                 [this](const auto& id) { return m_protocols.IsProtocolSupported(id); }))
            throw CBaseException(ErrorCode::ProtocolNotSupported);
        return ValidateChild(child, ChildChange::Add);
    });
}

HRESULT CChannel::ValidateRemoveChild(BSTR childSystemTag, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        VerifyCondition(DTMCondition::ValidateRemoveChild);
        const auto owner = Owner();
        CDTMProxy child(&owner->GetContainerServices(), TextOf(childSystemTag));
        return ValidateChild(child, ChildChange::Remove);
    });
}

bool CChannel::ValidateChild(CDTMProxy& child, ChildChange change) const {
    return m_setup.topologyHandler &&
           m_setup.topologyHandler->ValidateChild(m_parameters.GetId(), child, change);
}

HRESULT CChannel::OnAddChild(BSTR childSystemTag) {
    return Run([&] {
        VerifyCondition(DTMCondition::OnAddChild);
        OnChildChanged(TextOf(childSystemTag), ChildChange::Add);
    });
}

HRESULT CChannel::OnRemoveChild(BSTR childSystemTag) {
    return Run([&] {
        VerifyCondition(DTMCondition::OnRemoveChild);
        OnChildChanged(TextOf(childSystemTag), ChildChange::Remove);
    });
}

void CChannel::OnChildChanged(std::u16string_view systemTag, ChildChange change) const {
    if (!m_setup.topologyHandler)
        return;
    const auto owner = Owner();
    CDTMProxy child(&owner->GetContainerServices(), systemTag);
    m_setup.topologyHandler->OnChildChanged(m_parameters.GetId(), child, change);
}

HRESULT CChannel::SetChildrenAddresses(BSTR deviceList, BSTR* addressedList) {
    return Answer(addressedList, [&] {
        VerifyCondition(DTMCondition::SetChildrenAddresses);
        if (!m_setup.topologyHandler)
            throw CBaseException(ErrorCode::NotInitialized);
        CDtmDeviceList devices;
        devices.Load(TextOf(deviceList));
        m_setup.topologyHandler->SetChildrenAddresses(m_parameters.GetId(), devices);
        std::u16string addressed = devices.GetXML();
        GetXMLLoader().Validate(u"CChannel::SetChildrenAdresses", addressed, Validation::On);
        return addressed;
    });
}

// IFdtCommunication

HRESULT CChannel::Abort(BSTR request) {
    return Run([&] { CommunicationHandler(DTMCondition::Abort).Abort(TextOf(request), m_setup.index); });
}

HRESULT CChannel::ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId, BSTR request,
                                 VARIANT_BOOL* result) {
    return Answer(result, [&] {
        IChannelCommunicationHandler& handler = CommunicationHandler(DTMCondition::ConnectRequest);
        RequireProtocol(TextOf(protocolId));
        return handler.ConnectRequest(sink, TextOf(invokeId), TextOf(protocolId), TextOf(request),
                                      m_setup.index);
    });
}

HRESULT CChannel::DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        return CommunicationHandler(DTMCondition::DisconnectRequest)
            .DisconnectRequest(TextOf(invokeId), TextOf(request), m_setup.index);
    });
}

HRESULT CChannel::TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        return CommunicationHandler(DTMCondition::TransactionRequest)
            .TransactionRequest(TextOf(invokeId), TextOf(request), m_setup.index);
    });
}

HRESULT CChannel::GetSupportedProtocols(BSTR* protocols) {
    return Answer(protocols, [this] {
        VerifyCondition(DTMCondition::GetSupportedProtocols);
        Bstr list;
        GetSupportedProtocolsXML(list.Out());
        return list.Text();
    });
}

HRESULT CChannel::SequenceBegin(BSTR /*request*/, VARIANT_BOOL* result) {
    return Answer(result, [] { return false; });
}

HRESULT CChannel::SequenceStart(BSTR /*request*/, VARIANT_BOOL* result) {
    return Answer(result, [] { return false; });
}

HRESULT CChannel::SequenceEnd(BSTR /*request*/, VARIANT_BOOL* result) {
    return Answer(result, [] { return false; });
}

// IFdtFunctionBlockData

HRESULT CChannel::WriteFailSafeData(BSTR /*document*/, VARIANT_BOOL* result) {
    return Answer(result, [this] {
        VerifyCondition(DTMCondition::FunctionBlockData);
        return false;
    });
}

HRESULT CChannel::ReadFailSafeData(BSTR /*systemTag*/, BSTR* document) {
    return Answer(document, [this] {
        VerifyCondition(DTMCondition::FunctionBlockData);
        return std::u16string(NoFailSafeData);
    });
}

// IFdtChannelScan

HRESULT CChannel::ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        return CommunicationHandler(DTMCondition::ChannelScanRequest)
            .ScanRequest(TextOf(invokeId), TextOf(request), m_setup.index);
    });
}

HRESULT CChannel::CancelAction(BSTR invokeId, VARIANT_BOOL* result) {
    return Answer(result, [&] {
        return CommunicationHandler(DTMCondition::ChannelScanCancelAction)
            .CancelAction(TextOf(invokeId), m_setup.index);
    });
}
