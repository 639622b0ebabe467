// The wizards that trim the sensor at its low and at its high point.
#pragma once

#include "ui/online/pages/calibration/PressureWizardPage.h"

struct SensorTrim;

/// The user applies a pressure, waits until the reading is stable and enters what a reference gauge shows.
class CSensorTrimPage : public CPressureWizardPage {
protected:
    /// The trim is a constant.
    CSensorTrimPage(const PageContext& context, const SensorTrim& trim);

private:
    /// What the next press of Next does.
    enum class Step { Measure, EnterPressure, Trim };

    void BindFields() override;
    void ShowStart() override;
    void OnNext() override;
    void OnEnd(Ending ending) override;
    void ShowPressure(std::u16string_view value, std::u16string_view unit) const override;
    bool IsOffsetTakenOff() const override { return true; }

    void Refuse(std::u16string_view reasonKey);
    void Measure();
    void EnterPressure();
    void Trim();
    void OnTrimmed(const CommandOutcome& outcome);

    const SensorTrim& m_trim;
    Step m_step = Step::Measure;
};

class CLowerSensorTrimPage final : public CSensorTrimPage {
public:
    explicit CLowerSensorTrimPage(const PageContext& context);
};

class CUpperSensorTrimPage final : public CSensorTrimPage {
public:
    explicit CUpperSensorTrimPage(const PageContext& context);
};
