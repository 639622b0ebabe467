// Messages and questions of the DTM's user interfaces, which the frame shows.
#pragma once

#include "platform/com/Dispatch.h"

/// Both return when the user has answered. The numbers are those of UserMessage.h.
struct IUserInteraction : IDispatch {
    static constexpr GUID iid = MakeGuid("784AD341-6D8D-40BE-8D35-60954412B711");

    virtual HRESULT ShowMessage(int32_t messageType, BSTR title, BSTR text) = 0;
    virtual HRESULT AskUser(int32_t messageType, BSTR title, BSTR text, int32_t buttons,
                            int32_t defaultButton, int32_t* answer) = 0;

protected:
    ~IUserInteraction() = default;
};
