// Takes the samples of a recording, for the chart and for the export.
#pragma once

#include "ui/online/pages/FreshReadings.h"
#include "ui/online/pages/trend/ITrendView.h"
#include "ui/online/pages/trend/SampleStore.h"
#include "ui/online/pages/trend/TrendSettings.h"

/// On each tick it asks for the values that are shown, and takes the sample when the transmitter has
/// answered. Its timer runs on the page's window, also while that is hidden, but only while a recording is
/// on, sampling is allowed and a value is shown. The page owns it, and the constructor's arguments outlive
/// it.
class CTrendRecorder {
public:
    static constexpr WPARAM TimerId = 200;

    CTrendRecorder(const PageContext& context, HWND window, const CTrendSettings& settings, CTrendPlot& plot)
        : m_context(context)
        , m_window(window)
        , m_settings(settings)
        , m_plot(plot) {}

    bool IsRecording() const { return m_recording; }
    CSampleStore& Samples() { return m_samples; }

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

    void OnTimer();
    /// Begins a sample anew that was half read before the transfer.
    void OnTransferEnded();
    /// False when the values do not compare with the samples before: the PV has come in another unit, or
    /// another transmitter has answered.
    [[nodiscard]] bool OnReply(std::u16string_view responseCodeInfo);
    /// The unit of the recorded PV, else the present one.
    std::u16string PVUnit() const;

private:
    struct Reading {
        GraphValues values;
        std::u16string pvUnit;
    };

    void RequestValues() const;
    /// None while a value that is shown is no number, or has not been read since the tick.
    std::optional<Reading> ReadValues() const;

    const PageContext& m_context;
    const HWND m_window;
    const CTrendSettings& m_settings;
    CTrendPlot& m_plot;

    CSampleStore m_samples;
    /// Of the samples; empty when none has a PV.
    std::u16string m_pvUnit;
    /// Of the samples; empty when there is none.
    std::u16string m_deviceId;
    CFreshReadings m_fresh;
    /// From a tick until its sample is taken.
    bool m_sampleDue = false;
    SamplingState m_samplingState = SamplingState::Suspended;
    bool m_recording = false;
    bool m_timerRunning = false;
    /// In milliseconds, as the timer was last started.
    DWORD m_samplingInterval = 0;
};
