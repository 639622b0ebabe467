// One channel of the DTM, as the frame sees it.
#pragma once

#include "dtm/base/DTMCondition.h"
#include "dtm/communication/ChannelSetup.h"
#include "dtm/communication/IChannelOwner.h"
#include "dtm/communication/channel/ChannelParameters.h"
#include "dtm/communication/channel/IChannelTopologyHandler.h"
#include "dtm/communication/channel/SupportedProtocols.h"
#include "platform/com/Object.h"
#include "platform/fdt/IChannelConfiguration.h"
#include "platform/fdt/IFdtChannel.h"
#include "platform/fdt/IFdtChannelScan.h"
#include "platform/fdt/IFdtChannelSubTopology.h"
#include "platform/fdt/IFdtChannelSubTopology2.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/fdt/IFdtFunctionBlockData.h"

#include <memory>
#include <source_location>

/// Made with MakeObject<CChannel>(owner, setup); for the frame's thread. It does no communication and keeps
/// no topology itself: it checks the DTM's state and the protocol, and passes the call to its handlers.
///
/// A missing out-pointer answers E_POINTER. Any other failure of an FDT method is logged, and the method
/// answers S_OK with FALSE or an empty text. That is also what a channel does that has outlived its owner.
class CChannel final
    : public ComObject<IChannelConfiguration, IFdtChannel, IFdtChannelSubTopology, IFdtChannelSubTopology2,
                       IFdtCommunication, IFdtFunctionBlockData, IFdtChannelScan> {
public:
    CChannel(std::weak_ptr<IChannelOwner> owner, const ChannelSetup& setup);

    // IChannelConfiguration
    HRESULT SetParameterXML(BSTR document) override;
    HRESULT GetParameterXML(BSTR* document) override;
    HRESULT IsChannelProtected(VARIANT_BOOL* isProtected) override;
    HRESULT GetCapabilities(uint32_t* capabilities) override;
    HRESULT GetChannelId(BSTR* id) override;
    HRESULT SetChannelId(BSTR id) override;
    HRESULT GetChannelTag(BSTR* tag) override;
    HRESULT SetChannelTag(BSTR tag) override;
    HRESULT GetSupportedProtocolsXML(BSTR* document) override;
    HRESULT AddSupportedProtocol(BSTR protocolId, BSTR name) override;

    // IFdtChannel
    HRESULT GetChannelPath(BSTR* path) override;
    HRESULT GetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR* document) override;
    HRESULT SetChannelParameters(BSTR parameterPath, BSTR protocolId, BSTR document,
                                 VARIANT_BOOL* result) override;

    // IFdtChannelSubTopology, IFdtChannelSubTopology2
    HRESULT ScanRequest(BSTR invokeId, VARIANT_BOOL* result) override;
    HRESULT ValidateAddChild(BSTR childSystemTag, VARIANT_BOOL* result) override;
    HRESULT ValidateRemoveChild(BSTR childSystemTag, VARIANT_BOOL* result) override;
    HRESULT OnAddChild(BSTR childSystemTag) override;
    HRESULT OnRemoveChild(BSTR childSystemTag) override;
    HRESULT SetChildrenAddresses(BSTR deviceList, BSTR* addressedList) override;

    // IFdtCommunication
    HRESULT Abort(BSTR request) override;
    HRESULT ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* result) override;
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override;
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override;
    HRESULT GetSupportedProtocols(BSTR* protocols) override;
    HRESULT SequenceBegin(BSTR request, VARIANT_BOOL* result) override;
    HRESULT SequenceStart(BSTR request, VARIANT_BOOL* result) override;
    HRESULT SequenceEnd(BSTR request, VARIANT_BOOL* result) override;

    // IFdtFunctionBlockData
    HRESULT WriteFailSafeData(BSTR document, VARIANT_BOOL* result) override;
    HRESULT ReadFailSafeData(BSTR systemTag, BSTR* document) override;

    // IFdtChannelScan
    HRESULT ScanRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override;
    HRESULT CancelAction(BSTR invokeId, VARIANT_BOOL* result) override;

private:
    using Place = std::source_location;

    /// Hides the interfaces that the capabilities do not include.
    void* FindInterface(const GUID& id) override;

    // These check the out-pointer, run the body of a method and log its failure.
    template <class Body>
    HRESULT Run(Body body, const Place& place = Place::current()) const;
    template <class Body>
    HRESULT Answer(VARIANT_BOOL* result, Body body, const Place& place = Place::current()) const;
    template <class Body>
    HRESULT Answer(BSTR* result, Body body, const Place& place = Place::current()) const;

    /// Throws NotInitialized when the owner has terminated. Hold it during a call out: the frame may release
    /// the DTM there.
    std::shared_ptr<IChannelOwner> Owner() const;
    void VerifyCondition(DTMCondition condition) const;
    /// Verifies the condition first. Throws NotInitialized without a handler.
    IChannelCommunicationHandler& CommunicationHandler(DTMCondition condition) const;
    void RequireProtocol(std::u16string_view protocolId) const;
    void TakeChannelParameters(std::u16string_view protocolId, std::u16string_view text);
    bool ValidateChild(CDTMProxy& child, ChildChange change) const;
    void OnChildChanged(std::u16string_view systemTag, ChildChange change) const;
    std::u16string LogText() const;
    void LogWarning(std::u16string_view message, std::u16string_view detail,
                    const Place& place = Place::current()) const;

    std::weak_ptr<IChannelOwner> m_owner;
    const ChannelSetup m_setup;
    CChannelParameters m_parameters;
    CSupportedProtocols m_protocols;
};
