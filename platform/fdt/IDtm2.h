// What FDT 1.2.1 adds to the life of a DTM.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtContainer.h"

struct IDtm2 : IDispatch {
    static constexpr GUID iid = MakeGuid("51E1F44B-D6A1-423D-B11F-AD38EDE78047");

    /// Called in place of IDtm::Environment; the document names the frame's FDT version.
    virtual HRESULT Environment2(BSTR systemTag, IFdtContainer* container, BSTR frameVersion,
                                 VARIANT_BOOL* result) = 0;
    virtual HRESULT SetSystemGuiLabel(BSTR label, VARIANT_BOOL* result) = 0;

protected:
    ~IDtm2() = default;
};
