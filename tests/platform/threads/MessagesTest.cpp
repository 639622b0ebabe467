#include "platform/threads/Messages.h"
#include "tests/support/ServingThread.h"

#include <gmock/gmock.h>

#include <atomic>
#include <stdexcept>
#include <string>
#include <vector>

using testing::ElementsAre;

TEST(Calls, RunOnTheOtherThreadWhichCanCallBack) {
    ServingThread other;
    const DWORD own = GetCurrentThreadId();
    std::vector<DWORD> places;

    EXPECT_TRUE(InvokeOn(other.Id(), [&] {
        places.push_back(GetCurrentThreadId());
        InvokeOn(own, [&] {
            places.push_back(GetCurrentThreadId());
            InvokeOn(other.Id(), [&] { places.push_back(GetCurrentThreadId()); });
        });
    }));

    EXPECT_THAT(places, ElementsAre(other.Id(), own, other.Id()));
}

TEST(Calls, BringTheirExceptionsBackToTheCaller) {
    ServingThread other;
    try {
        InvokeOn(other.Id(), [] { throw std::runtime_error("no reply"); });
        FAIL() << "the exception was lost";
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "no reply");
    }
    EXPECT_TRUE(PostCall(other.Id(), [] { throw std::runtime_error("for nobody"); }));
    EXPECT_TRUE(InvokeOn(other.Id(), [] {})) << "the thread goes on serving";
}

TEST(Calls, TwoThreadsThatCallEachOtherAreBothServed) {
    ServingThread left;
    ServingThread right;
    std::atomic<int> served = 0;
    Event done[] = {Event(Event::Reset::Auto), Event(Event::Reset::Auto)};
    const auto callOften = [&](const ServingThread& from, const ServingThread& to, Event& end) {
        PostCall(from.Id(), [&] {
            for (int i = 0; i < 1000; ++i)
                InvokeOn(to.Id(), [&] { ++served; });
            end.Set();
        });
    };
    callOften(left, right, done[0]);
    callOften(right, left, done[1]);

    const Waitable* const both[] = {&done[0], &done[1]};
    EXPECT_EQ(WaitForMultipleObjects(both, true, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(served, 2000);
}

TEST(Calls, ToAThreadThatEndsReleaseTheirCaller) {
    const Thread ending(
        [] { MsgWaitForMultipleObjects({}, false, INFINITE); }); // sees the call, never runs it
    bool ran = false;
    EXPECT_FALSE(InvokeOn(ending.Id(), [&] { ran = true; }));
    EXPECT_FALSE(ran);

    WaitForSingleObject(ending, INFINITE);
    EXPECT_FALSE(InvokeOn(ending.Id(), [] {}));
    EXPECT_FALSE(PostCall(ending.Id(), [] {}));
    EXPECT_FALSE(PostThreadMessage(ending.Id(), WM_USER));
}

TEST(Calls, PostedToAThreadThatEndsStillRun) {
    std::vector<std::string> order;
    const Thread ending([&] {
        AtThreadEnd([&] { order.emplace_back("given first"); });
        AtThreadEnd([&] { order.emplace_back("given last"); });
        PostCall(GetCurrentThreadId(), [&] { order.emplace_back("posted"); });
        order.emplace_back("body");
    });
    WaitForSingleObject(ending, INFINITE);
    EXPECT_THAT(order, ElementsAre("body", "given last", "given first", "posted"));
}

TEST(Messages, CallsComeFirstThenPostedOnesInOrderThenQuit) {
    PostQuitMessage(7);
    PostThreadMessage(GetCurrentThreadId(), WM_USER + 1);
    PostThreadMessage(GetCurrentThreadId(), WM_USER + 2);
    bool called = false;
    PostCall(GetCurrentThreadId(), [&] { called = true; });

    MSG message;
    EXPECT_TRUE(GetMessage(message));
    EXPECT_TRUE(called);
    EXPECT_EQ(message.message, WM_USER + 1);
    EXPECT_TRUE(GetMessage(message));
    EXPECT_EQ(message.message, WM_USER + 2);
    EXPECT_FALSE(GetMessage(message));
    EXPECT_EQ(message.wParam, 7U);
    EXPECT_FALSE(PeekMessage(message));
}

TEST(Messages, PumpingLeavesAQuitRequestToTheLoopThatOwnsTheThread) {
    PostThreadMessage(GetCurrentThreadId(), WM_QUIT, 3);
    Event never(Event::Reset::Auto);
    EXPECT_EQ(WaitPumpingMessages(never, 0), WAIT_TIMEOUT);

    MSG message;
    EXPECT_FALSE(GetMessage(message));
    EXPECT_EQ(message.wParam, 3U);
}
