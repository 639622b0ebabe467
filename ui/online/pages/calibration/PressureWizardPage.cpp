#include "ui/online/pages/calibration/PressureWizardPage.h"

#include "platform/fdt/NotificationKind.h"

using namespace Transmitter;

bool CPressureWizardPage::IsPvLinear() const { return ValueOf(primary_output_transfer_function) == u"0"; }

bool CPressureWizardPage::DoUnitsAgree() const { return ValueOf(primary_units) == ValueOf(varPVRangeUnits); }

std::optional<std::u16string> CPressureWizardPage::TakeOverPressure(ParameterId parameter) const {
    const std::u16string pressure = ValueOf(primary_value);
    if (!ToNumber(pressure)) {
        Warn(GetText(u"CALIBRATION_NO_MEASUREMENT"));
        return std::nullopt;
    }
    return WriteOrWarn(parameter, pressure) ? std::optional(pressure) : std::nullopt;
}

void CPressureWizardPage::OnPageNotify(int32_t kind, std::u16string_view text) {
    CWizardPage::OnPageNotify(kind, text);
    // What Next takes over must be what the user sees. A reply without a value comes with a response code.
    if (IsRunning() && (kind == ParameterReceived || kind == ResponseCodeReceived))
        ShowPressure();
}
