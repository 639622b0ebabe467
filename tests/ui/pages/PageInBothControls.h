// A fixture for the pages that both controls have: each test runs once in either.
#pragma once

#include "tests/support/ui/OpenedControl.h"

/// Set the transmitter's state first, then call Open.
class PageInBothControls : public OpenedControl, public testing::WithParamInterface<ViewMode> {
protected:
    static constexpr RECT RoomForAWholePage{0, 0, 980, 700};

    bool IsOnline() const { return GetParam() == OnlineView; }

    /// The page shows what the transmitter holds: the offline control after an upload.
    void Open(std::u16string_view page) {
        if (IsOnline())
            StartOnline();
        else
            StartUploaded();
        ui.Open();
        MoveWindow(GetParent(ui.Window()), RoomForAWholePage);
        ui.GoTo(page);
    }

    void WriteToDevice() {
        ui.Click(u"Apply");
        if (!IsOnline()) {
            EXPECT_TRUE(frame.Run(Transfer::Download));
            ui.Wait(); // the frame hears of the end before the control does, which is locked until then
        }
        // The DTM pauses after some commands, and meanwhile the page is disabled.
        for (int second = 0; second < 60 && !IsWindowEnabled(ui.Page()); ++second)
            ui.Wait(1000);
        EXPECT_THAT(errors, testing::IsEmpty());
    }

    /// As ASCII, which a failing test prints legibly.
    std::string Text(int item) const { return ToUtf8(ui.Text(item)); }
    bool IsShown(int item) const { return IsWindowVisible(ui.Item(item)); }
    void SavePicture(const std::string& name) const {
        ui.SavePicture((IsOnline() ? "online-" : "offline-") + name);
    }

    ControlDriver& ui = ControlOf(GetParam());
};

#define RUN_IN_BOTH_CONTROLS(suite)                                                                          \
    INSTANTIATE_TEST_SUITE_P(, suite, testing::Values(OfflineView, OnlineView),                              \
                             [](const auto& run) { return run.param == OnlineView ? "Online" : "Offline"; })
