// Texts and state of a DTM that does not offer IDTMBaseServices.
#pragma once

#include "platform/com/Dispatch.h"

/// The user interfaces ask for it first. Our DTM does not offer it.
struct IAltBaseServices : IDispatch {
    static constexpr GUID iid = MakeGuid("6563A3BC-9DCE-4D6C-8435-B9C4932192A7");

    /// "##" and the key when the language has no text for it.
    virtual HRESULT GetText(BSTR key, BSTR* text) = 0;
    /// A `DTMInfo` element.
    virtual HRESULT GetDTMInfo(BSTR* info) = 0;

protected:
    ~IAltBaseServices() = default;
};
