// The hidden view whose window timer paces the cyclic refresh.
#pragma once

#include "ui/framework/views/ApplicationViewBase.h"

#include <functional>

/// It is not registered with the controller. The timer ends with the window, and the window with this object
/// at the latest.
class CTimerView final : public CApplicationViewBase {
public:
    /// A tick that fails is logged; the next one comes all the same.
    explicit CTimerView(std::function<void()> tick);

    /// A running timer starts anew. The interval is in milliseconds.
    void StartTimer(uint32_t interval) const;
    void StopTimer() const;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    std::function<void()> m_tick;
};
