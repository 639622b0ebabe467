#include "platform/threads/Clock.h"

#include "platform/threads/Messages.h"
#include "platform/threads/Wait.h"

#include <gmock/gmock.h>

#include <vector>

using testing::ElementsAre;

TEST(TestClock, MovesFromDeadlineToDeadlineAndServesCalls) {
    TestClock clock;
    const DWORD start = GetTickCount();
    const DWORD own = GetCurrentThreadId();
    std::vector<DWORD> ticks; // on this thread only
    const auto tickEvery = [&](DWORD interval) {
        return [&, interval] {
            for (int i = 0; i < 3; ++i) {
                Sleep(interval);
                InvokeOn(own, [&] { ticks.push_back(GetTickCount() - start); });
            }
        };
    };
    const Thread slow(tickEvery(100));
    const Thread fast(tickEvery(30));

    clock.Turn(89);
    EXPECT_THAT(ticks, ElementsAre(30, 60));
    clock.Turn(1000);
    EXPECT_THAT(ticks, ElementsAre(30, 60, 90, 100, 200, 300));
    EXPECT_EQ(GetTickCount() - start, 1089U);
}

TEST(TestClock, MovesOnWhileItsThreadWaitsPumping) {
    const TestClock clock;
    const DWORD start = GetTickCount();
    const Thread sleeper([] { Sleep(60'000); });

    EXPECT_EQ(WaitPumpingMessages(sleeper, 1000), WAIT_TIMEOUT);
    EXPECT_EQ(GetTickCount() - start, 1000U);
    EXPECT_EQ(WaitPumpingMessages(sleeper, 100'000), WAIT_OBJECT_0);
    EXPECT_EQ(GetTickCount() - start, 60'000U);
}
