// The online control at a transmitter whose loop current the test watches.
#pragma once

#include "tests/support/ui/OpenedControl.h"

#include <bit>

class LoopCurrentFixture : public OpenedControl {
protected:
    /// A command that fixes or trims the current, and the mA that it carried.
    using Sent = std::pair<int, float>;

    void SetUp() override {
        line.observer = [this, next = line.observer](uint8_t command, auto request, auto reply) {
            if (command == 40 || command == 45 || command == 46)
                sent.emplace_back(command,
                                  std::bit_cast<float>(uint32_t{request[0]} << 24 | request[1] << 16 |
                                                       request[2] << 8 | request[3]));
            next(command, request, reply);
        };
        StartOnline();
        online.Open();
        online.Wait();
    }
    void TearDown() override {
        line.Repair();
        OpenedControl::TearDown();
    }

    /// Slowly enough not to make a double click.
    void Press(std::u16string_view button) const {
        online.Click(button);
        if (online.IsOpen())
            online.Wait(500);
    }
    bool IsTreeEnabled() const { return IsWindowEnabled(online.Find(WindowClass::TreeView)); }
    bool AreButtonsEnabled() const {
        return std::ranges::all_of(online.Buttons(), [this](auto& label) { return online.IsEnabled(label); });
    }
    /// Blocks the worker, and leaves no room for a request until the reads behind it are dropped.
    void FillQueueWithReads() {
        BlockWorker();
        ASSERT_TRUE(Manage(OnlineView, Action::ReadParameter, u"16"));
        SetItem(u"MaxNumberOfWorkerQueueItems", u"1");
    }
    void LetWorkerGo() {
        SetItem(u"MaxNumberOfWorkerQueueItems", u"20");
        frame.Channel().SetStalled(false);
        clock.Turn(1000);
    }

    std::vector<Sent> sent;
};
