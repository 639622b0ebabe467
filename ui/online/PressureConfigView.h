// The control with which the user watches, configures and calibrates the connected transmitter.
#pragma once

#include "ui/framework/activex/ActiveXControl.h"
#include "ui/online/EditModel.h"

constexpr CLSID CLSID_PressureConfigView = MakeGuid("F084DDDC-04CA-401A-A74B-5C6C188923D2");

struct IPressureConfigView : IDispatch {
    static constexpr GUID iid = MakeGuid("6B1D0C52-93A7-4E0F-8C64-2F5A7D41B9E3");

protected:
    ~IPressureConfigView() = default;
};

class CPressureConfigView final : public CActiveXControl<IPressureConfigView, CEditModel> {
public:
    static constexpr std::u16string_view ProgId = u"VANTORDTMGUI.PressureConfigView";

    CPressureConfigView()
        : CActiveXControl(CLSID_PressureConfigView, ProgId, {560, 455}) {}
};
