// The base of the wizards that take the measured pressure over into a setting.
#pragma once

#include "ui/online/pages/commands/WizardPage.h"

class CPressureWizardPage : public CWizardPage {
protected:
    using CWizardPage::CWizardPage;

    /// Shows the pressure that the DTM holds now.
    virtual void ShowPressure() const = 0;

    /// Otherwise the PV is a flow.
    bool IsPvLinear() const;
    /// Trim points and range values are in the range's unit, the measured pressure is in the PV's.
    bool DoUnitsAgree() const;
    /// Writes the measured pressure into the parameter and gives its text. Empty, and the user is told, when
    /// the sensor delivers none or the DTM objects to it.
    [[nodiscard]] std::optional<std::u16string> TakeOverPressure(ParameterId parameter) const;

    void OnPageNotify(int32_t kind, std::u16string_view text) override;
};
