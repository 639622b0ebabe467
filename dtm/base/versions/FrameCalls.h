// The calls that the DTM makes to the frame, and the states in which a frame expects them.
#pragma once

#include "dtm/base/DTMState.h"

#include <cstdint>
#include <string_view>

/// In the order of the table in FrameCalls.cpp.
enum class FrameCall : int32_t {
    GetXMLSchemaPath,
    LockDataSet,
    SaveRequest,
    UnlockDataSet,
    OnApplicationClosed,
    OnDownloadFinished,
    OnErrorMessage,
    OnFunctionChanged,
    OnChannelFunctionChanged,
    OnInvokedFunctionFinished,
    OnNavigation,
    OnOnlineStateChanged,
    OnParameterChanged,
    OnPreparedToRelease,
    OnPreparedToReleaseCommunication,
    OnPrint,
    OnProgress,
    OnScanResponse,
    OnUploadFinished,
    AuditTrailEvents,
    ActiveX,
    ActiveX2,
    BulkData,
    Dialog,
    Topology,
    OnItemListResponse,
    OnDeviceItemListChanged,
    OnReadResponse,
    OnWriteResponse,
    SingleInstanceDataAccessEvents,
};

/// "? Unknown Condition ?" for a value outside the enumeration.
std::u16string_view NameOf(FrameCall call);

/// False for a value outside the enumeration.
bool IsAllowedIn(DTMState state, FrameCall call);
