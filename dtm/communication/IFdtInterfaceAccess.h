// The frame's interfaces, for whichever thread needs them.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IDtmAuditTrailEvents.h"
#include "platform/fdt/IDtmEvents.h"
#include "platform/fdt/IDtmEvents2.h"
#include "platform/fdt/IDtmScanResultEvents.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/fdt/IFdtContainer.h"

/// Implemented by the DTM base; safe on any thread. Each call gives a pointer that only the calling thread
/// may use, or an empty one when the frame has not handed over that interface.
class IFdtInterfaceAccess {
public:
    virtual ~IFdtInterfaceAccess() = default;

    virtual ComPtr<IFdtCommunication> GetFdtCommunication() = 0;
    virtual ComPtr<IFdtContainer> GetFdtContainer() = 0;
    virtual ComPtr<IDtmEvents> GetDtmEvents() = 0;
    virtual ComPtr<IDtmEvents2> GetDtmEvents2() = 0;
    virtual ComPtr<IDtmScanResultEvents> GetScanResultEvents() = 0;
    virtual ComPtr<IDtmAuditTrailEvents> GetDtmAuditTrailEvents() = 0;
};
