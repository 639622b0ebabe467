// The page that records the primary value and the loop current over time, and exports them.
#pragma once

#include "platform/threads/Clock.h"
#include "ui/online/pages/trend/TrendRecorder.h"
#include "ui/pages/DevicePage.h"

/// Hands the user's clicks and the notifications to its three parts: the settings, the plot and the recorder.
class CTrendViewerPage final : public CDevicePage, public ITrendView {
public:
    explicit CTrendViewerPage(const PageContext& context);

    void OnNotify(int32_t kind, std::u16string_view text) override;
    void RefreshEnabled() override;

    bool IsRecording() const override { return m_parts && m_parts->recorder.IsRecording(); }
    void SetSamplingState(SamplingState state) override;
    void OnReply(std::u16string_view responseCodeInfo) override;
    bool HasSamplesToExport() const override { return m_parts && m_parts->recorder.Samples().HasNew(); }
    void StoreGraphSettings() override;
    void DiscardGraphSettings() override;

private:
    struct Parts {
        Parts(const PageContext& context, HWND dialog);

        CTrendSettings settings;
        CTrendPlot plot;
        CTrendRecorder recorder;
    };

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void BindControls() override;

    void OnClicked(int item);
    void OnArrowClicked(int item);
    void OnGraphValueChanged(const NMLISTVIEW& change);
    void ToggleRecording();
    void ExportCsv();

    void ConfigureChart();
    void ApplyAxes();
    void SetControlTexts() const;
    void EnableTrendControls() const;

    /// Null until the dialog has been filled, so that filling it does not count as the user's doing.
    std::unique_ptr<Parts> m_parts;
    Clock::time_point m_lastToggle;
};
