// The loop test: the transmitter holds the loop current at a value that the user enters.
#pragma once

#include "ui/online/pages/loop/ILoopTestView.h"
#include "ui/online/pages/loop/LoopCurrentPage.h"

/// Apply fixes the current while the box is ticked, and releases it otherwise. In between the navigation tree
/// is locked and the trend pauses.
class CLTAnalogoutputPage final : public CLoopCurrentPage<CCommandPage>, public ILoopTestView {
public:
    explicit CLTAnalogoutputPage(const PageContext& context);

    bool IsLoopCurrentFixed() const override { return NeedsRelease(); }
    bool IsReleaseDue() const override { return m_releaseDue; }
    void SetReleaseDue(bool due) override { m_releaseDue = due; }

private:
    void BindControls() override;
    void OnAction(ActionId action) override;
    void OnPageNotify(int32_t kind, std::u16string_view text) override;

    void StartOverride();
    void OnOverrideStarted(const CommandOutcome& outcome);
    void EndOverride();
    void OnOverrideEnded(const CommandOutcome& outcome);
    void ShowFailure();
    void RefreshAsAvailable();

    bool m_releaseDue = false;
};
