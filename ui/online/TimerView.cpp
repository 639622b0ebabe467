#include "ui/online/TimerView.h"

#include "ui/framework/utilities/Guard.h"

namespace {
constexpr DialogTemplate TimerViewDialog{.id = 206, .size = {187, 91}, .style = WS_CHILD};
constexpr WPARAM RefreshTimer = 10;
} // namespace

CTimerView::CTimerView(std::function<void()> tick)
    : CApplicationViewBase(TimerViewDialog)
    , m_tick(std::move(tick)) {}

void CTimerView::StartTimer(uint32_t interval) const { SetTimer(Handle(), RefreshTimer, interval); }

void CTimerView::StopTimer() const { KillTimer(Handle(), RefreshTimer); }

bool CTimerView::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    if (message != WM_TIMER)
        return CApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result);
    Guarded(m_tick);
    return true;
}
