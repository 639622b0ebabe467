// The status that every HART device reports, and the button that resets its configuration-changed flag.
#pragma once

#include "ui/online/pages/commands/CommandPage.h"

class CHartStatusPage final : public CCommandPage {
public:
    explicit CHartStatusPage(const PageContext& context);

    /// The worst of the indicators, whatever state the controls are in.
    ViewState GetViewState() const override { return m_severity; }

private:
    void BindControls() override;
    void OnAction(ActionId action) override;
    void OnPageNotify(int32_t /*kind*/, std::u16string_view /*text*/) override { RefreshIndicators(); }

    void OnResetEnded(const CommandOutcome& outcome) const;
    void RefreshIndicators();
    bool ReportsOutputs() const;
    void ShowHartStatusGroup(bool shown) const;
    ViewState ShowOutputs() const;

    ViewState m_severity = ViewState::DeviceGood;
};
