// The frame's audit trail.
#pragma once

#include "platform/com/Dispatch.h"

/// Events are sent between the start and the end of a transaction.
struct IDtmAuditTrailEvents : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1479-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT OnStartTransaction(BSTR systemTag, VARIANT_BOOL* result) = 0;
    virtual HRESULT OnAuditTrailEvent(BSTR systemTag, BSTR event) = 0;
    virtual HRESULT OnEndTransaction(BSTR systemTag, VARIANT_BOOL* result) = 0;

protected:
    ~IDtmAuditTrailEvents() = default;
};
