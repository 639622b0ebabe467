// Messages and questions that the frame shows for a DTM.
#pragma once

#include "platform/com/Dispatch.h"

struct IFdtDialog : IDispatch {
    static constexpr GUID iid = MakeGuid("15C19931-6161-11D4-A0A9-005004011A04");

    /// Returns when the user has answered.
    virtual HRESULT UserDialog(BSTR systemTag, BSTR message, BSTR* answer) = 0;

protected:
    ~IFdtDialog() = default;
};
