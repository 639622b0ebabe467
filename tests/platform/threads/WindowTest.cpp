#include "platform/threads/Window.h"

#include "platform/threads/Wait.h"
#include "tests/support/ServingThread.h"

#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <vector>

using testing::ElementsAre;

namespace {

constexpr UINT Note = WM_USER + 1;

/// Writes down what happens to it.
class Diary : public CWindowImpl {
public:
    std::vector<std::string> entries;
    std::function<void(WPARAM)> onNote = [](WPARAM) {};

protected:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM, LRESULT& result) override {
        switch (message) {
        case WM_DESTROY:
            entries.emplace_back("destroy");
            return false;
        case WM_NCDESTROY:
            entries.emplace_back("last");
            return false;
        case WM_KEYFIRST:
        case WM_MOUSELAST:
            entries.emplace_back("input");
            return true;
        case Note:
            entries.push_back("note " + std::to_string(wParam));
            onNote(wParam);
            entries.push_back("end " + std::to_string(wParam));
            result = static_cast<LRESULT>(wParam) * 2;
            return true;
        default:
            return false;
        }
    }
    void OnFinalMessage(HWND) override { entries.emplace_back("final"); }
};

} // namespace

TEST(Window, ReceivesOnItsOwnThreadInPostingOrder) {
    ServingThread other;
    Diary diary;
    HWND window = nullptr;
    DWORD place = 0;
    diary.onNote = [&](WPARAM) { place = GetCurrentThreadId(); };
    InvokeOn(other.Id(), [&] { window = diary.Create(); });

    EXPECT_TRUE(PostMessage(window, Note, 1));
    EXPECT_TRUE(PostMessage(window, Note, 2));
    EXPECT_TRUE(PostMessage(window, WM_CLOSE));
    other.Quit();

    EXPECT_EQ(place, other.Id());
    EXPECT_THAT(diary.entries, ElementsAre("note 1", "end 1", "note 2", "end 2", "destroy", "last", "final"));
}

TEST(Window, AnswersAMessageSentFromAnotherThread) {
    ServingThread other;
    Diary diary;
    const HWND window = diary.Create();
    LRESULT answer = 0;
    InvokeOn(other.Id(), [&] { answer = SendMessage(window, Note, 21); });
    EXPECT_EQ(answer, 42);
}

TEST(Window, DestroyedInsideANestedMessageEndsAfterTheOutermost) {
    Diary diary;
    const HWND window = diary.Create();
    diary.onNote = [&](WPARAM number) {
        if (number == 1)
            PumpMessages();
        else
            SendMessage(window, WM_CLOSE);
    };
    PostMessage(window, Note, 1);
    PostMessage(window, Note, 2);
    PostMessage(window, Note, 3);
    PumpMessages();

    EXPECT_THAT(diary.entries, ElementsAre("note 1", "note 2", "destroy", "last", "end 2", "end 1", "final"));
    EXPECT_EQ(diary.Handle(), nullptr);
    EXPECT_FALSE(diary.DestroyWindow());
}

TEST(Window, AHandlerThatFailsStillLetsItEnd) {
    Diary diary;
    const HWND window = diary.Create();
    diary.onNote = [&](WPARAM) {
        diary.DestroyWindow();
        throw std::string("failed");
    };
    EXPECT_THROW(SendMessage(window, Note), std::string);
    EXPECT_THAT(diary.entries, ElementsAre("note 0", "destroy", "last", "final"));
}

TEST(Window, MessagesToOneThatIsGoneAreRefused) {
    HWND stale = nullptr;
    {
        Diary diary;
        stale = diary.Create();
        PostMessage(stale, Note, 1);
    }
    PumpMessages();
    for (const HWND window : {stale, HWND(nullptr), HWND(0x10)}) {
        EXPECT_FALSE(PostMessage(window, Note));
        EXPECT_EQ(SendMessage(window, Note, 1), 0);
    }
}

TEST(Window, OneThatKeepsPostingToItselfHoldsUpNoWait) {
    Diary diary;
    const HWND window = diary.Create();
    Event third(Event::Reset::Auto);
    diary.onNote = [&](WPARAM number) {
        PostMessage(window, Note, number + 1);
        if (number == 3)
            third.Set();
    };
    PostMessage(window, Note, 1);
    EXPECT_EQ(WaitPumpingMessages(third, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(WaitPumpingMessages(third, 0), WAIT_TIMEOUT);
}

TEST(Window, APumpingWaitOutlastsWhatItsMessagesDo) {
    Diary diary;
    const HWND window = diary.Create();
    auto event = std::make_unique<Event>(Event::Reset::Manual);
    diary.onNote = [&](WPARAM second) {
        if (!second)
            throw std::string("failed");
        event->Set();
        event.reset();
    };
    PostMessage(window, Note, 0);
    PostMessage(window, Note, 1);
    EXPECT_EQ(WaitPumpingMessages(*event, INFINITE), WAIT_OBJECT_0);
}

TEST(Window, InputThatArrivesDuringAPumpingWaitIsThrownAway) {
    Diary diary;
    const HWND window = diary.Create();
    PostMessage(window, WM_KEYFIRST);
    PostMessage(window, WM_MOUSELAST);
    PumpMessages();
    EXPECT_TRUE(diary.entries.empty());

    // A dialog opened inside the wait runs a loop of its own, which gets its input.
    diary.onNote = [&](WPARAM) {
        PostMessage(window, WM_KEYFIRST);
        MSG message;
        GetMessage(message);
        DispatchMessage(message);
    };
    PostMessage(window, Note, 1);
    PumpMessages();
    EXPECT_THAT(diary.entries, ElementsAre("note 1", "input", "end 1"));
}
