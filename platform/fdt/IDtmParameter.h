// The parameter document of a DTM instance.
#pragma once

#include "platform/com/Dispatch.h"

/// The path "FDT" means the whole document.
struct IDtmParameter : IDispatch {
    static constexpr GUID iid = MakeGuid("036D147D-387B-11D4-86E1-00E0987270B9");

    virtual HRESULT GetParameters(BSTR parameterPath, BSTR* document) = 0;
    virtual HRESULT SetParameters(BSTR parameterPath, BSTR document, VARIANT_BOOL* result) = 0;

protected:
    ~IDtmParameter() = default;
};
