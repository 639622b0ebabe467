// How a user interface registers with a DTM that does not offer IDTMBaseServices.
#pragma once

#include "platform/fdt/IDtmActiveXControl.h"

/// The user interfaces ask for it first. Our DTM does not offer it.
struct IAltControlServices : IDispatch {
    static constexpr GUID iid = MakeGuid("EB452898-962E-4299-BFC4-98F4C258DF3D");

    /// The result is that of the lock, when one is asked for.
    virtual HRESULT RegisterControl(BSTR progId, BSTR invokeId, IDtmActiveXControl* control,
                                    VARIANT_BOOL lockDataSet, VARIANT_BOOL* result) = 0;
    virtual HRESULT UnregisterControl(BSTR invokeId, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* result) = 0;

protected:
    ~IAltControlServices() = default;
};
