#include "frame/host/QuitSignals.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>

using namespace testing;

TEST(QuitSignals, OnlyASecondCtrlCOrSigtermEndsTheProgramBeforeItHasSaved) {
    const auto saveAfter = [](std::initializer_list<int> signals) {
        Host::CatchQuitSignals();
        for (const int signal : signals)
            std::raise(signal);
        std::_Exit(Host::IsQuitRequested() ? 0 : 1);
    };
    const ExitedWithCode saved(0), neverAsked(1);
    EXPECT_EXIT(saveAfter({SIGHUP, SIGHUP}), saved, "") << "a terminal is closed";
    EXPECT_EXIT(saveAfter({SIGTERM, SIGHUP}), saved, "") << "a session ends";
    EXPECT_EXIT(saveAfter({SIGHUP, SIGTERM, SIGHUP}), saved, "") << "a session ends";
    EXPECT_EXIT(saveAfter({SIGINT, SIGHUP, SIGHUP}), saved, "");
    EXPECT_EXIT(saveAfter({SIGINT, SIGINT}), KilledBySignal(SIGINT), "");
    EXPECT_EXIT(saveAfter({SIGHUP, SIGTERM, SIGTERM}), KilledBySignal(SIGTERM), "");

    std::signal(SIGHUP, SIG_IGN); // as nohup does
    EXPECT_EXIT(saveAfter({SIGHUP}), neverAsked, "");
    std::signal(SIGHUP, SIG_DFL);
}
