// The first page: who the transmitter is and what it measures.
#pragma once

#include "ui/pages/ParameterPage.h"

struct IGauge;

/// The date can be typed only in the offline form.
class CDeviceOverViewPage final : public CParameterPage {
public:
    explicit CDeviceOverViewPage(const PageContext& context);

private:
    void BindParameters() override;
    void ApplyRules() override;
    void ShowVersion();
    void ShowGauges() const;
    /// NoNumber for a measurement that is not known, or that came in another unit than the one that the user
    /// has chosen for the scale and not applied yet.
    std::u16string ValueOnScale(bool isFlow) const;

    // Empty when the component could not be made.
    std::shared_ptr<IGauge> m_rangeGauge;
    std::shared_ptr<IGauge> m_percentGauge;
};
