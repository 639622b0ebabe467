#include "platform/threads/Wait.h"

#include "platform/threads/Clock.h"
#include "platform/threads/Messages.h"

#include <gmock/gmock.h>

#include <atomic>
#include <memory>
#include <stdexcept>
#include <thread>
#include <vector>

using Reset = Event::Reset;

TEST(Event, AManualOneReleasesAllThatWaitEvenWhenClearedAtOnce) {
    TestClock clock;
    Event event(Reset::Manual);
    std::vector<std::unique_ptr<Thread>> waiters;
    for (int i = 0; i < 5; ++i)
        waiters.push_back(std::make_unique<Thread>([&] { WaitForSingleObject(event, INFINITE); }));
    clock.Turn(0); // all of them wait now

    event.Set();
    event.Clear();

    for (const auto& waiter : waiters)
        EXPECT_EQ(WaitForSingleObject(*waiter, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(event, 0), WAIT_TIMEOUT);
}

TEST(Event, AnAutomaticOneReleasesOneWaiter) {
    TestClock clock;
    Event event(Reset::Auto);
    std::atomic<int> released = 0;
    const auto wait = [&] {
        WaitForSingleObject(event, INFINITE);
        ++released;
    };
    const Thread first(wait);
    const Thread second(wait);
    clock.Turn(0);

    event.Set();
    clock.Turn(0);
    EXPECT_EQ(released, 1);

    event.Set();
    WaitForSingleObject(first, INFINITE);
    WaitForSingleObject(second, INFINITE);
    EXPECT_EQ(released, 2);
}

TEST(Event, MayGoAsSoonAsItsWaiterIsReleased) {
    for (int i = 0; i < 200; ++i) {
        auto event = std::make_unique<Event>(Reset::Auto);
        const Thread setter([&event = *event] { event.Set(); });
        WaitForSingleObject(*event, INFINITE);
        event.reset();
    }
}

TEST(Wait, ForSeveralObjects) {
    Event first(Reset::Auto);
    Event second(Reset::Auto);
    const Waitable* const both[] = {&first, &second};
    struct {
        bool firstSet, secondSet, all;
        DWORD result;
        bool firstLeft, secondLeft;
    } const cases[] = {
        {false, false, false, WAIT_TIMEOUT, false, false},
        {false, true, false, WAIT_OBJECT_0 + 1, false, false},
        {true, true, false, WAIT_OBJECT_0, false, true}, // the lowest wins, the other stays set
        {true, false, true, WAIT_TIMEOUT, true, false},  // nothing is taken before all are there
        {true, true, true, WAIT_OBJECT_0, false, false},
    };
    for (const auto& c : cases) {
        c.firstSet ? first.Set() : first.Clear();
        c.secondSet ? second.Set() : second.Clear();
        EXPECT_EQ(WaitForMultipleObjects(both, c.all, 0), c.result);
        EXPECT_EQ(WaitForSingleObject(first, 0) == WAIT_OBJECT_0, c.firstLeft);
        EXPECT_EQ(WaitForSingleObject(second, 0) == WAIT_OBJECT_0, c.secondLeft);
    }
}

TEST(Wait, PumpingKeepsTheTotalTimeOut) {
    TestClock clock;
    DWORD result = 0;
    DWORD waited = 0;
    int served = 0;
    const Thread waiter([&] {
        Event never(Reset::Auto);
        const DWORD start = GetTickCount();
        result = WaitPumpingMessages(never, 100);
        waited = GetTickCount() - start;
    });
    for (int i = 0; i < 9; ++i) {
        clock.Turn(15);
        InvokeOn(waiter.Id(), [&] { ++served; });
    }
    WaitForSingleObject(waiter, INFINITE);
    EXPECT_EQ(result, WAIT_TIMEOUT);
    EXPECT_EQ(waited, 100U);
    EXPECT_EQ(served, 6);
}

TEST(Wait, AlsoServesWhatGoesAfterTheThreadsEnd) {
    struct Late {
        DWORD& result;
        ~Late() {
            const Thread other([] {});
            result = WaitForSingleObject(other, INFINITE);
        }
    };
    DWORD result = WAIT_TIMEOUT;
    std::thread([&] {
        thread_local const Late late{result};
        GetCurrentThreadId(); // its queue is younger than the object, and goes first
    }).join();
    EXPECT_EQ(result, WAIT_OBJECT_0);
}

TEST(Wait, PumpingSeesWhatAMessageBrings) {
    Event arrived(Reset::Auto);
    PostCall(GetCurrentThreadId(), [&] { arrived.Set(); });
    EXPECT_EQ(WaitPumpingMessages(arrived, 0), WAIT_OBJECT_0);
}

TEST(Mutex, BelongsToAThreadUntilReleasedAsOftenAsObtained) {
    Mutex mutex;
    DWORD elsewhere = 0;
    bool releasedElsewhere = true;
    const auto tryElsewhere = [&] {
        const Thread other([&] {
            elsewhere = WaitForSingleObject(mutex, 0);
            releasedElsewhere = mutex.Release();
        });
        WaitForSingleObject(other, INFINITE);
    };
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_OBJECT_0);
    EXPECT_EQ(WaitForSingleObject(mutex, 0), WAIT_OBJECT_0);
    EXPECT_TRUE(mutex.Release());
    tryElsewhere();
    EXPECT_EQ(elsewhere, WAIT_TIMEOUT);
    EXPECT_FALSE(releasedElsewhere);

    EXPECT_TRUE(mutex.Release());
    EXPECT_FALSE(mutex.Release());
    tryElsewhere();
    EXPECT_EQ(elsewhere, WAIT_OBJECT_0);
    EXPECT_TRUE(releasedElsewhere);
}

TEST(Mutex, LeftByAThreadThatEndedIsObtainedByTheNext) {
    Mutex mutex;
    Event leave(Reset::Auto);
    Event owned(Reset::Auto);
    const Thread owner([&] {
        WaitForSingleObject(mutex, INFINITE);
        owned.Set();
        WaitForSingleObject(leave, INFINITE);
    });
    WaitForSingleObject(owned, INFINITE);
    const Thread next([&] {
        WaitForSingleObject(mutex, INFINITE);
        EXPECT_TRUE(mutex.Release());
    });
    leave.Set();
    WaitForSingleObject(next, INFINITE);
    EXPECT_EQ(WaitForSingleObject(mutex, INFINITE), WAIT_OBJECT_0);
}
