#include "ui/online/pages/trend/TrendRecorder.h"

#include "dtm/base/Conversions.h"
#include "platform/com/Bstr.h"
#include "ui/online/pages/trend/TrendParameters.h"
#include "ui/online/pages/trend/chart/ChartTime.h"

#include <utility>

namespace {
/// In sampling intervals. Where more than one sample is missing, a line would look like measured values.
constexpr double LongestStep = 2.5;
} // namespace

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
    m_pvUnit.clear();
    m_deviceId.clear();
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
    if (m_timerRunning)
        return;
    m_samplingInterval = m_settings.GetSamplingInterval();
    m_timerRunning = SetTimer(m_window, TimerId, m_samplingInterval);
    m_sampleDue = false;
}

void CTrendRecorder::OnIntervalWritten() {
    if (m_samplingInterval == m_settings.GetSamplingInterval())
        return;
    Pause();
    Resume();
}

void CTrendRecorder::OnTimer() {
    // On a slow line the sample of an earlier tick may still be due. Its first answer then counts.
    if (!std::exchange(m_sampleDue, true))
        m_fresh.Forget();
    RequestValues();
}

void CTrendRecorder::OnTransferEnded() {
    if (m_timerRunning && std::exchange(m_sampleDue, false))
        OnTimer();
}

bool CTrendRecorder::OnReply(std::u16string_view responseCodeInfo) {
    m_fresh.OnReply(responseCodeInfo);
    const std::optional<Reading> reading = m_sampleDue && m_timerRunning ? ReadValues() : std::nullopt;
    if (!reading)
        return true;
    const auto& [values, pvUnit] = *reading;
    const std::u16string deviceId = ReadText(m_context, Transmitter::device_id);
    if ((!m_pvUnit.empty() && !pvUnit.empty() && pvUnit != m_pvUnit) ||
        (!m_deviceId.empty() && deviceId != m_deviceId))
        return false;
    if (m_pvUnit.empty())
        m_pvUnit = pvUnit;
    m_deviceId = deviceId;
    m_sampleDue = false;
    const double time = ChartTime::Now();
    m_plot.SetPVUnit(PVUnit());
    m_plot.Plot(m_settings.Ranges(), values, time, LongestStep * m_samplingInterval / 1000);
    m_samples.Add({ChartTime::TimeOfDayText(time + ChartTime::LocalOffset()), values});
    return true;
}

std::u16string CTrendRecorder::PVUnit() const { return m_pvUnit.empty() ? ReadPVUnit(m_context) : m_pvUnit; }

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

std::optional<CTrendRecorder::Reading> CTrendRecorder::ReadValues() const {
    const GraphSelection shown = m_settings.Selection();
    if ((shown.showPV && !m_fresh.HasPrimaryValue()) || (shown.showMA && !m_fresh.HasLoopCurrent()))
        return std::nullopt;
    Reading reading;
    const auto pv =
        shown.showPV ? ReadMeasurement(m_context, Transmitter::primary_value, &reading.pvUnit) : 0.0F;
    const auto mA = shown.showMA ? ReadMeasurement(m_context, Transmitter::analog_value) : 0.0F;
    if (!pv || !mA)
        return std::nullopt;
    reading.values = {*pv, *mA};
    return reading;
}
