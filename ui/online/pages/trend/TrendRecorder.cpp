#include "ui/online/pages/trend/TrendRecorder.h"

#include "dtm/base/Conversions.h"
#include "platform/com/Bstr.h"
#include "ui/online/pages/trend/TrendParameters.h"
#include "ui/online/pages/trend/chart/ChartTime.h"

#include <utility>

void CTrendRecorder::Start() {
    ClearTrend();
    m_recording = true;
    Resume();
}

void CTrendRecorder::Stop() {
    m_recording = false;
    Pause();
}

void CTrendRecorder::ClearTrend() {
    m_plot.Clear();
    m_samples.Clear();
}

void CTrendRecorder::SetSamplingState(SamplingState state) {
    m_samplingState = state;
    Resume();
}

void CTrendRecorder::Pause() {
    if (std::exchange(m_timerRunning, false))
        KillTimer(m_window, TimerId);
}

void CTrendRecorder::Resume() {
    if (!m_recording || m_samplingState != SamplingState::Allowed || !m_settings.Selection().Any()) {
        Pause();
        return;
    }
    if (!m_timerRunning) {
        m_samplingInterval = m_settings.GetSamplingInterval();
        m_timerRunning = SetTimer(m_window, TimerId, m_samplingInterval);
        m_fresh.Forget();
    }
    // Else the next tick would have nothing to record.
    RequestValues();
}

void CTrendRecorder::OnIntervalWritten() {
    if (m_samplingInterval == m_settings.GetSamplingInterval())
        return;
    Pause();
    Resume();
}

void CTrendRecorder::OnTimer() {
    // The DTM reads in the background: this tick records the answers to the previous one.
    RequestValues();
    if (const auto values = ReadValues()) {
        const double time = ChartTime::Now();
        Plot(*values, time);
        m_samples.Add({ChartTime::TimeOfDayText(time + ChartTime::LocalOffset()), *values});
        m_fresh.Forget();
    }
}

void CTrendRecorder::PlotPresentValues() {
    if (!m_timerRunning)
        return;
    if (const auto values = ReadValues())
        Plot(*values, ChartTime::Now());
}

void CTrendRecorder::RequestValues() const {
    const auto request = [this](Transmitter::ParameterId parameter) {
        VARIANT_BOOL accepted = VARIANT_FALSE;
        CheckError(m_context.parameterAccess->ManageEditSession(
            m_context.viewMode, static_cast<int32_t>(EditSessionAction::ReadParameter),
            Bstr(CConversions::uint_to_string(parameter)).Get(), &accepted));
    };
    if (m_settings.Selection().showPV)
        request(Transmitter::primary_value);
    if (m_settings.Selection().showMA)
        request(Transmitter::analog_value);
}

std::optional<GraphValues> CTrendRecorder::ReadValues() const {
    const GraphSelection shown = m_settings.Selection();
    if ((shown.showPV && !m_fresh.HasPrimaryValue()) || (shown.showMA && !m_fresh.HasLoopCurrent()))
        return std::nullopt;
    const auto pv = shown.showPV ? ReadMeasurement(m_context, Transmitter::primary_value) : 0.0F;
    const auto mA = shown.showMA ? ReadMeasurement(m_context, Transmitter::analog_value) : 0.0F;
    if (!pv || !mA)
        return std::nullopt;
    return GraphValues{*pv, *mA};
}

void CTrendRecorder::Plot(GraphValues values, double time) {
    m_plot.SetPVUnit(ReadPVUnit(m_context));
    m_plot.Plot(m_settings.Ranges(), values, time);
}
