// The calls that the frame makes to the DTM, and the states in which the DTM accepts them.
#pragma once

#include "dtm/base/DTMState.h"

#include <cstdint>
#include <string_view>

/// One method, or all methods of one interface. In the order of the table in DTMCondition.cpp, which has the
/// full names.
enum class DTMCondition : int32_t {
    PersistInitNew,
    Load,
    Save,
    Environment,
    InitNew,
    Config,
    SetCommunication,
    ReleaseCommunication,
    PrepareToDelete,
    PrepareToRelease,
    SetLanguage,
    InvokeFunctionRequest,
    PrepareToReleaseCommunication,
    PrivateDialogEnabled,
    GetFunctions,
    ActiveXInformation,
    Application,
    DtmChannel,
    Documentation,
    Diagnosis,
    Information,
    ImportExport,
    OnlineDiagnosis,
    OnlineParameter,
    Parameter,
    CommunicationEvents,
    FdtEvents,
    FdtChannel,
    ChannelActiveXInformation,
    OnAddChild,
    OnRemoveChild,
    SubTopologyScanRequest,
    ValidateAddChild,
    ValidateRemoveChild,
    Abort,
    ConnectRequest,
    DisconnectRequest,
    TransactionRequest,
    GetSupportedProtocols,
    SequenceBegin,
    SequenceStart,
    SequenceEnd,
    FunctionBlockData,
    Environment2,
    SetSystemGuiLabel,
    Information2,
    HardwareIdentification,
    CommunicationEvents2,
    SetChildrenAddresses,
    ChannelScanRequest,
    ChannelScanCancelAction,
    InstanceItemList,
    InstanceRead,
    InstanceWrite,
    DeviceCancelRequest,
    DeviceItemListRequest,
    DeviceReadRequest,
    DeviceWriteRequest,
};

/// "? Unknown Condition ?" for a number that is no condition.
std::u16string_view ConditionToString(DTMCondition condition);

/// A number that is no condition is allowed in no state.
bool IsAllowedIn(DTMState state, DTMCondition condition);
