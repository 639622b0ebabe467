// The base of the wizards that take the measured pressure over into a setting.
#pragma once

#include "ui/online/pages/FreshReadings.h"
#include "ui/online/pages/commands/WizardPage.h"

/// A pressure is shown and taken over only while the transmitter keeps answering: an older one may not be the
/// one that is applied.
class CPressureWizardPage : public CWizardPage {
protected:
    using CWizardPage::CWizardPage;

    virtual void ShowPressure(std::u16string_view value, std::u16string_view unit) const = 0;
    /// The range is compared with the PV as it is. A gauge shows it without its offset.
    virtual bool IsOffsetTakenOff() const { return false; }

    /// Forgets the pressure, and reads it now and from then on with the read timer.
    void WatchPressure();

    /// Trim points and range values are in the range's unit, the measured pressure is in the PV's.
    bool DoUnitsAgree() const;
    /// Writes the measured pressure into the parameter. False, and the user is told, when it has not been
    /// read, the sensor delivers none or the DTM objects to it.
    [[nodiscard]] bool TakeOverPressure(ParameterId parameter) const;

private:
    void OnReadTimer() final;
    void OnPageNotify(int32_t kind, std::u16string_view text) final;
    void ReadPressure() const;
    void ForgetPressure();
    void RefreshPressure() const;
    bool IsPressureLive() const;
    std::u16string GetPressure() const;

    /// Measurements since the last tick of the read timer.
    CFreshReadings m_fresh;
    /// Between the last two ticks.
    bool m_readBeforeTick = false;
};
