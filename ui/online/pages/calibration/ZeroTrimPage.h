// The wizard that makes the present pressure the sensor's zero.
#pragma once

#include "ui/online/pages/commands/WizardPage.h"

class CZeroTrimPage final : public CWizardPage {
public:
    explicit CZeroTrimPage(const PageContext& context);

private:
    void ShowStart() override;
    void OnNext() override;
    void OnEnd(Ending ending) override;
    void OnTrimmed(const CommandOutcome& outcome);
};
