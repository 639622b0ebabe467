// The wizard that moves the 4 mA or the 20 mA point to the pressure that is applied now.
#pragma once

#include "ui/online/pages/calibration/PressureWizardPage.h"

struct RangePoint;

class CPVRerangePage final : public CPressureWizardPage {
public:
    explicit CPVRerangePage(const PageContext& context);

private:
    /// What the next press of Next does.
    enum class Step { OfferPoints, AskForPressure, OfferActions, Act };

    void BindFields() override;
    void ShowStart() override;
    void OnNext() override;
    void OnEnd(Ending ending) override;
    void ShowPressure(std::u16string_view value, std::u16string_view unit) const override;

    /// Why the wizard cannot go on, as a text key; empty when it can.
    std::u16string_view FindObstacle() const;
    void ResetChoices() const;
    void Act();
    void SetPoint();

    Step m_step = Step::OfferPoints;
    /// Null until the user has confirmed the choice.
    const RangePoint* m_point = nullptr;
};
