#include "dtm/base/DTMCondition.h"

#include "dtm/base/CallRules.h"

namespace {

using enum DTMState;
using enum DTMCondition;

constexpr DTMStates FromEnabled = DTMStates{NewEnabled} | DTMStates::FromRunning;

constexpr CallRule<DTMCondition> Rules[] = {
    {PersistInitNew, {Up, Zombie}, u"IPersistXXX::InitNew"},
    {Load, {Up, Zombie}, u"IPersistXXX::Load"},
    {Save, DTMStates::FromConfigured, u"IPersistXXX::Save"},
    {Environment, {NewCreated, ExistingCreated}, u"IDtm::Environment"},
    {InitNew, {NewEnabled}, u"IDtm::InitNew"},
    {Config, {Running}, u"IDtm::Config"},
    {SetCommunication, {Configured}, u"IDtm::SetCommunication"},
    {ReleaseCommunication, {CommunicationSet}, u"IDtm::ReleaseCommunication"},
    {PrepareToDelete, {Configured}, u"IDtm::PreparedToDelete"},
    {PrepareToRelease, {NewEnabled, Configured, Destroyed}, u"IDtm::PrepareToRelease"},
    {SetLanguage, {NewEnabled, Running, Configured, CommunicationSet}, u"IDtm::SetLanguage"},
    {InvokeFunctionRequest, DTMStates::FromConfigured, u"IDtm::InvokeFunctionRequest"},
    {PrepareToReleaseCommunication, DTMStates::WithCommunication, u"IDtm::PrepareToReleaseCommunication"},
    {PrivateDialogEnabled, DTMStates::FromConfigured, u"IDtm::PrivateDialogEnabled"},
    {GetFunctions, DTMStates::FromRunning, u"IDtm::GetFunctions"},
    {ActiveXInformation, DTMStates::FromRunning, u"IDtmActiveXInformation"},
    {Application, DTMStates::FromConfigured, u"IDtmApplication"},
    {DtmChannel, DTMStates::FromRunning, u"IDtmChannel"},
    {Documentation, DTMStates::FromConfigured, u"IDtmDocumentation"},
    {Diagnosis, DTMStates::FromConfigured, u"IDtmDiagnosis"},
    {Information, FromEnabled, u"IDtmInformation"},
    {ImportExport, {Configured}, u"IDtmImportExport"},
    {OnlineDiagnosis, DTMStates::WhileExchanging, u"IDtmOnlineDiagnosis"},
    {OnlineParameter, DTMStates::WhileExchanging, u"IDtmOnlineParameter"},
    {Parameter, DTMStates::FromConfigured, u"IDtmParameter"},
    {CommunicationEvents, DTMStates::WithCommunication, u"IFdtCommunicationEvents"},
    {FdtEvents, DTMStates::FromRunning, u"IFdtEvents"},
    {FdtChannel, DTMStates::FromRunning, u"IFdtChannel"},
    {ChannelActiveXInformation, DTMStates::FromRunning, u"IFdtChannelActiveXInformation"},
    {OnAddChild, DTMStates::FromRunning, u"IFdtChannelSubTopology::OnAddChild"},
    {OnRemoveChild, DTMStates::FromRunning, u"IFdtChannelSubTopology::OnRemoveChild"},
    {SubTopologyScanRequest, DTMStates::WhileExchanging, u"IFdtChannelSubTopology::ScanRequest"},
    {ValidateAddChild, DTMStates::FromRunning, u"IFdtChannelSubTopology::ValidateAddChild"},
    {ValidateRemoveChild, DTMStates::FromRunning, u"IFdtChannelSubTopology::ValidateRemoveChild"},
    {Abort, DTMStates::WithCommunication, u"IFdtCommunication::Abort"},
    {ConnectRequest, DTMStates::WithCommunication, u"IFdtCommunication::ConnectRequest"},
    {DisconnectRequest, DTMStates::WithCommunication, u"IFdtCommunication::DisconnectRequest"},
    {TransactionRequest, DTMStates::WithCommunication, u"IFdtCommunication::TransactionRequest"},
    {GetSupportedProtocols, DTMStates::FromConfigured, u"IFdtCommunication::GetSupportedProtocols"},
    {SequenceBegin, DTMStates::WithCommunication, u"IFdtCommunication::SequenceBegin"},
    {SequenceStart, DTMStates::WithCommunication, u"IFdtCommunication::SequenceStart"},
    {SequenceEnd, DTMStates::WithCommunication, u"IFdtCommunication::SequenceEnd"},
    {FunctionBlockData, DTMStates::FromConfigured, u"IFdtFunctionBlockData"},
    {Environment2, {NewCreated, ExistingCreated}, u"IDtm2::Environment2"},
    {SetSystemGuiLabel, FromEnabled, u"IDtm2::SetSystemGuiLabel"},
    {Information2, FromEnabled, u"IDtmInformation2"},
    {HardwareIdentification, DTMStates::WithCommunication, u"IDtmHardwareIdentification"},
    {CommunicationEvents2, DTMStates::WithCommunication, u"IFdtCommunicationEvents2"},
    {SetChildrenAddresses, DTMStates::FromRunning, u"IFdtChannelSubTopology2::SetChildrenAddresses"},
    {ChannelScanRequest, DTMStates::WhileExchanging, u"IFdtChannelScan::ScanRequest"},
    {ChannelScanCancelAction, DTMStates::WhileExchanging, u"IFdtChannelScan::CancelAction"},
    {InstanceItemList, DTMStates::FromConfigured, u"IDtmSingleInstanceDataAccess::GetItemList"},
    {InstanceRead, DTMStates::FromConfigured, u"IDtmSingleInstanceDataAccess::Read"},
    {InstanceWrite, DTMStates::FromConfigured, u"IDtmSingleInstanceDataAccess::Write"},
    {DeviceCancelRequest, DTMStates::WithCommunication, u"IDtmSingleDeviceDataAccess::CancelRequest"},
    {DeviceItemListRequest, DTMStates::FromConfigured, u"IDtmSingleDeviceDataAccess::ItemListRequest"},
    {DeviceReadRequest, DTMStates::WhileExchanging, u"IDtmSingleDeviceDataAccess::ReadRequest"},
    {DeviceWriteRequest, DTMStates::WhileExchanging, u"IDtmSingleDeviceDataAccess::WriteRequest"},
};
static_assert(ListsEveryCallInOrder(Rules, DeviceWriteRequest));

} // namespace

std::u16string_view ConditionToString(DTMCondition condition) { return FindRule(Rules, condition).name; }

bool IsAllowedIn(DTMState state, DTMCondition condition) {
    return FindRule(Rules, condition).allowedIn.Contains(state);
}
