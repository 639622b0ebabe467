#include "platform/threads/Clock.h"
#include "platform/threads/Wait.h"
#include "platform/threads/Window.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

/// Writes down each message as its wParam and the time since the start.
class Timers : public testing::Test, public CWindowImpl {
protected:
    using Ticks = std::vector<std::pair<WPARAM, DWORD>>;

    Timers() { Create(); }

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM, LRESULT&) override {
        if (message == WM_TIMER || message == WM_USER)
            ticks.emplace_back(wParam, GetTickCount() - start);
        if (message == WM_USER)
            KillTimer(Handle(), wParam);
        return false;
    }

    TestClock clock;
    const DWORD start = GetTickCount();
    Ticks ticks;
};

TEST_F(Timers, RepeatStartAnewWhenSetAgainAndEndWithTheirWindow) {
    SetTimer(Handle(), 1, 100);
    SetTimer(Handle(), 2, 250);
    clock.Turn(230);
    SetTimer(Handle(), 1, 100);
    clock.Turn(100);
    const HWND window = Handle();
    DestroyWindow();
    EXPECT_FALSE(SetTimer(window, 3, 10));
    clock.Turn(1000);
    EXPECT_EQ(ticks, (Ticks{{1, 100}, {1, 200}, {2, 250}, {1, 330}}));
}

TEST_F(Timers, APumpingWaitGetsTheTicksAndTheShortestPeriodIsTen) {
    SetTimer(Handle(), 1, 0);
    const Event never(Event::Reset::Auto);
    EXPECT_EQ(WaitPumpingMessages(never, 25), WAIT_TIMEOUT);
    EXPECT_EQ(ticks, (Ticks{{1, 10}, {1, 20}}));
}

TEST_F(Timers, APendingTickComesAfterPostedMessagesAndIsWithdrawnByKilling) {
    SetTimer(Handle(), 1, 100);
    SetTimer(Handle(), 2, 100);
    ASSERT_EQ(MsgWaitForMultipleObjects({}, false, 1000), WAIT_OBJECT_0);
    PostMessage(Handle(), WM_USER, 1);
    PumpMessages();
    EXPECT_EQ(ticks, (Ticks{{1, 100}, {2, 100}})); // the posted message, then the tick that was not killed
}

} // namespace
