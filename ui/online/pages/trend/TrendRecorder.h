// Takes the samples of a recording, for the chart and for the export.
#pragma once

#include "ui/online/pages/FreshReadings.h"
#include "ui/online/pages/trend/ITrendView.h"
#include "ui/online/pages/trend/SampleStore.h"
#include "ui/online/pages/trend/TrendSettings.h"

/// Its timer runs on the page's window, also while that is hidden, but only while a recording is on, sampling
/// is allowed and a value is shown. The page owns it, and the constructor's arguments outlive it.
class CTrendRecorder {
public:
    static constexpr WPARAM TimerId = 200;

    CTrendRecorder(const PageContext& context, HWND window, const CTrendSettings& settings, CTrendPlot& plot)
        : m_context(context)
        , m_window(window)
        , m_settings(settings)
        , m_plot(plot) {}

    bool IsRecording() const { return m_recording; }
    const CSampleStore& Samples() const { return m_samples; }

    void Start();
    /// The points and the samples stay.
    void Stop();
    /// A recording goes on.
    void ClearTrend();

    void SetSamplingState(SamplingState state);
    void Pause();
    /// Starts or stops the timer as the state and the selection now ask. One that runs keeps its rhythm.
    void Resume();
    void OnIntervalWritten();

    void OnReply(std::u16string_view responseCodeInfo) { m_fresh.OnReply(responseCodeInfo); }
    void OnTimer();
    /// Adds a point to the chart without taking a sample.
    void PlotPresentValues();

private:
    void RequestValues() const;
    /// None while a value that is shown is no number, or has not been read since the last sample.
    std::optional<GraphValues> ReadValues() const;
    void Plot(GraphValues values, double time);

    const PageContext& m_context;
    const HWND m_window;
    const CTrendSettings& m_settings;
    CTrendPlot& m_plot;

    CSampleStore m_samples;
    CFreshReadings m_fresh;
    SamplingState m_samplingState = SamplingState::Suspended;
    bool m_recording = false;
    bool m_timerRunning = false;
    /// In milliseconds, as the timer was last started.
    DWORD m_samplingInterval = 0;
};
