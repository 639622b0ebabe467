#include "ui/online/pages/trend/chart/LineChart.h"

#include "platform/windows/WindowHandler.h"
#include "ui/online/pages/trend/chart/ChartPainter.h"
#include "ui/online/pages/trend/chart/ChartScale.h"

namespace {

class CLineChart final : public IChart, private CWindowHandler {
public:
    explicit CLineChart(HWND site) { SubclassWindow(site); }

    void SetChannels(std::span<const ChannelStyle> channels) override {
        m_channels.clear();
        m_localTimes.clear();
        for (const ChannelStyle& style : channels)
            m_channels.push_back({style, {}, {}});
        InvalidateRect(Handle());
    }

    size_t ChannelCount() const override { return m_channels.size(); }

    void SetTitle(size_t channel, std::u16string_view title) override {
        Change(m_channels.at(channel).style.title, title);
    }

    void AddPoint(size_t channel, ChartPoint point) override {
        auto& [style, axis, points] = m_channels.at(channel);
        if (points.empty() && axis == ChartAxis{})
            axis = AxisAround(point.value);
        else if (axis.automatic)
            axis = WidenedFor(axis, point.value);
        points.push_back(point);
        ChartTime::FollowLocalClock(m_localTimes, point.time);
        InvalidateRect(Handle());
    }

    std::span<const ChartPoint> Points(size_t channel) const override {
        return m_channels.at(channel).points;
    }

    void ClearPoints() override {
        for (ChartChannel& channel : m_channels)
            channel.points = std::vector<ChartPoint>(); // also frees their memory
        m_localTimes.clear();
        InvalidateRect(Handle());
    }

    ChartAxis ValueAxis(size_t channel) const override { return m_channels.at(channel).axis; }
    void SetValueAxis(size_t channel, const ChartAxis& axis) override {
        Change(m_channels.at(channel).axis, axis);
    }
    ChartAxis TimeAxis() const override { return m_time; }
    void SetTimeAxis(const ChartAxis& axis) override { Change(m_time, axis); }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/, LRESULT& /*result*/) override {
        if (message != WM_PAINT)
            return false;
        auto localTimes = m_localTimes;
        if (localTimes.empty())
            ChartTime::FollowLocalClock(localTimes, m_time.start);
        PaintChart(ContextOf(wParam), GetClientRect(Handle()), m_channels, m_time, localTimes);
        return true;
    }

    void Change(auto& setting, const auto& value) {
        if (setting == value)
            return;
        setting = value;
        InvalidateRect(Handle());
    }

    std::vector<ChartChannel> m_channels;
    ChartAxis m_time;
    /// At the points.
    std::vector<ChartTime::LocalTime> m_localTimes;
};

} // namespace

std::shared_ptr<IHostedComponent> CreateLineChart(HWND site) { return std::make_shared<CLineChart>(site); }
