// The online control at a transmitter whose loop current the test watches.
#pragma once

#include "tests/ui/online/pages/WizardFixture.h"

#include <bit>

class LoopCurrentFixture : public WizardFixture {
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
        WizardFixture::TearDown();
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
