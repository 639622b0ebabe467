// The wizard that trims the 4 to 20 mA output against a reference meter with any scale.
#pragma once

#include "ui/online/pages/commands/WizardPage.h"
#include "ui/online/pages/loop/LoopCurrentPage.h"

#include <array>

/// First at 4 mA, then at 20 mA: the page fixes the current, sends the meter's reading as the trim, and
/// repeats the trim until the user finds the meter right. However the run ends, it releases the current.
class CScaledDACCalibrationPage final : public CLoopCurrentPage<CWizardPage> {
public:
    explicit CScaledDACCalibrationPage(const PageContext& context);

private:
    /// What Next does.
    enum class Step { Begin, TakeScale, FixCurrent, AskForReading, Trim };
    enum Point : size_t { Zero, Gain, PointCount };

    void BindFields() override;
    void ShowStart() override;
    void OnNext() override;
    void OnEnd(Ending ending) override;
    void QueueBeforeRelease() override;

    void Begin();
    void TakeScale();
    void FixAtPoint();
    void AskForReading();
    void Trim();
    void ConfirmTrim();
    /// Those trims are sure to stay in the transmitter.
    void Fail(CommandOutcome outcome, const std::array<bool, PointCount>& trimmed);
    void ShowFinalStep(std::u16string_view result);
    void ResetEntries() const;

    Step m_step = Step::Begin;
    Point m_point = Zero;
    /// What the meter should show at each point.
    std::array<double, PointCount> m_expected{};
    /// The trims of this run that the transmitter has made or may have made.
    std::array<bool, PointCount> m_trimmed{};
    /// The transmitter has not taken back a trim of the run that was cancelled.
    bool m_trimRemains = false;
};
