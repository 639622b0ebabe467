// The control with which the user edits the transmitter's configuration without a device.
#pragma once

#include "ui/framework/activex/ActiveXControl.h"
#include "ui/offline/EditModel.h"

constexpr CLSID CLSID_PressureConfig = MakeGuid("5A08F1D5-6459-46E5-B3B9-CA48A80D7346");

struct IPressureConfig : IDispatch {
    static constexpr GUID iid = MakeGuid("BADF6886-7E63-48C2-B62B-2FC43CBD6082");

protected:
    ~IPressureConfig() = default;
};

class CPressureConfig final : public CActiveXControl<IPressureConfig, CEditModel> {
public:
    static constexpr std::u16string_view ProgId = u"VANTOROFFLINEGUI.PressureConfig";

    CPressureConfig()
        : CActiveXControl(CLSID_PressureConfig, ProgId, {467, 321}) {}
};
