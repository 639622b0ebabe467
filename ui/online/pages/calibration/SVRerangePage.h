// The wizard that changes the offset of a linear secondary variable, or the upper range value of a flow.
#pragma once

#include "ui/online/pages/commands/WizardPage.h"

struct SVSetting;

class CSVRerangePage final : public CWizardPage {
public:
    explicit CSVRerangePage(const PageContext& context);

private:
    /// What the next press of Next does.
    enum class Step { ShowValue, Ask, OfferEntry, Write };

    void BindFields() override;
    void ShowStart() override;
    void OnNext() override;

    /// The one that applies to the SV's transfer function.
    const SVSetting& Setting() const;
    /// Why the wizard cannot go on, as a text key; empty when it can.
    std::u16string_view FindObstacle() const;
    void ShowValue(const SVSetting& setting);
    void OfferEntry(const SVSetting& setting);
    void Write(const SVSetting& setting);

    Step m_step = Step::ShowValue;
    const SVSetting* m_offered = nullptr;
};
