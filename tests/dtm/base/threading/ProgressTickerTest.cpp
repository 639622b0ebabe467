#include "dtm/base/threading/ProgressTicker.h"

#include "dtm/base/BaseException.h"
#include "platform/threads/Clock.h"
#include "platform/threads/Messages.h"
#include "tests/support/RecordingNotification.h"

#include <gmock/gmock.h>

#include <utility>
#include <vector>

using testing::ElementsAre;
using testing::IsEmpty;
using State = CProgressTicker::State;

namespace {

constexpr int Closed = 1000; // added to a percent that closes the display
constexpr int Completed = -1;

/// A frame that gets its calls on its own thread, whichever thread the DTM calls from.
class Frame final : public RecordingNotification {
public:
    void SignalProgress(std::u16string_view title, int32_t percent, ProgressDisplay display) override {
        EXPECT_EQ(title, u"Closing");
        Add(percent + (display == ProgressDisplay::Show ? 0 : Closed));
    }

    void Add(int entry) {
        InvokeOn(m_thread, [&] { m_seen.push_back(entry); });
    }
    std::vector<int> Seen() { return std::exchange(m_seen, {}); }

private:
    const DWORD m_thread = GetCurrentThreadId();
    std::vector<int> m_seen;
};

class ProgressTicker : public testing::Test {
protected:
    ProgressTicker() {
        EXPECT_TRUE(ticker->Start(
            frame, [this] { frame.Add(Completed); }, ProgressDisplay::Show));
    }

    TestClock clock;
    Frame frame;
    std::unique_ptr<CProgressTicker> ticker = CreateProgressTicker();
};

} // namespace

TEST_F(ProgressTicker, AStepwiseRunCyclesUntilItIsStopped) {
    EXPECT_TRUE(ticker->RunProgress(500, 40, u"Closing"));
    EXPECT_FALSE(ticker->RunProgress(1, 1, u"Another")) << "one run at a time";
    EXPECT_EQ(ticker->GetState(), State::StepwiseRun);
    clock.Turn(2499);
    EXPECT_THAT(frame.Seen(), ElementsAre(0, 40, 80, 100, 40));

    EXPECT_EQ(ticker->StopProgress(CProgressTicker::Wait::PumpingMessages), State::Ready);
    EXPECT_THAT(frame.Seen(), ElementsAre(100 + Closed));

    EXPECT_TRUE(ticker->RunProgress(500, 100, u"Closing"));
    clock.Turn(1000);
    EXPECT_THAT(frame.Seen(), ElementsAre(0, 100, 100));
}

TEST_F(ProgressTicker, ATimedRunReportsThePartThatHasPassed) {
    EXPECT_TRUE(ticker->RunTimedProgress(300, 1000, u"Closing"));
    clock.Turn(999);
    EXPECT_THAT(frame.Seen(), ElementsAre(0, 30, 60, 90));
    clock.Turn(1);
    EXPECT_THAT(frame.Seen(), ElementsAre(Completed, 100 + Closed));
    EXPECT_EQ(ticker->GetState(), State::Ready);

    EXPECT_FALSE(ticker->RunTimedProgress(300, 0xFFFFFFFF, u"Closing"));
}

TEST_F(ProgressTicker, AStopWithoutARunDoesNotEndTheNext) {
    EXPECT_EQ(ticker->StopProgress(CProgressTicker::Wait::Blocking), State::Ready);
    EXPECT_TRUE(ticker->RunProgress(500, 10, u"Closing"));
    clock.Turn(1000);
    EXPECT_THAT(frame.Seen(), ElementsAre(0, 10, 20));
}

TEST_F(ProgressTicker, TerminatingEndsTheRunAndItCanStartAgain) {
    EXPECT_TRUE(ticker->RunTimedProgress(300, 1000, u"Closing"));
    clock.Turn(300);
    PostCall(GetCurrentThreadId(), [this] { ticker->Terminate(); }); // arrives while the other one waits
    ticker->Terminate();
    EXPECT_THAT(frame.Seen(), ElementsAre(0, 30, 100 + Closed));
    EXPECT_EQ(ticker->GetState(), State::NotStarted);

    EXPECT_TRUE(ticker->Start(frame, nullptr, ProgressDisplay::Close));
    EXPECT_TRUE(ticker->RunTimedProgress(300, 300, u"Closing"));
    clock.Turn(300);
    EXPECT_THAT(frame.Seen(), ElementsAre(Closed, 100 + Closed));
}

TEST_F(ProgressTicker, ARunThatWasTerminatedBeforeItsStartNeverStarts) {
    for (int i = 0; i < 100; ++i) {
        EXPECT_TRUE(ticker->RunProgress(500, 10, u"Closing"));
        ticker->Terminate();
        frame.Seen();
        EXPECT_TRUE(ticker->Start(frame, nullptr, ProgressDisplay::Show));
        clock.Turn(500);
        ASSERT_THAT(frame.Seen(), IsEmpty()) << "round " << i;
    }
}

TEST_F(ProgressTicker, RefusesWhatItCannotDo) {
    const auto codeOf = [](const auto& call) {
        try {
            call();
        } catch (const CBaseException& error) {
            return std::pair(error.GetErrorCode(), error.GetDescription());
        }
        return std::pair(ErrorCode::Unknown, std::u16string(u"nothing thrown"));
    };
    EXPECT_EQ(codeOf([&] { ticker->RunProgress(500, 101, u""); }),
              std::pair(ErrorCode::InvalidArgument, std::u16string(u"dwPercentStep=101")));
    ticker->Terminate();
    EXPECT_EQ(codeOf([&] { ticker->RunProgress(500, 10, u""); }).first, ErrorCode::NotInitialized);
    EXPECT_EQ(codeOf([&] { ticker->RunTimedProgress(500, 10, u""); }).first, ErrorCode::NotInitialized);
}
