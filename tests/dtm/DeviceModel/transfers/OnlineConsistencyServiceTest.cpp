/*
 * Checks the run that brings the online data set into line with the device. The service asks the
 * optimizer which parameters still need a read, so that one read stands for a whole command, and
 * reports its progress and outcome to the user interface. A cancel counts for a run that has been
 * announced, and a run that fails or is cancelled leaves no command marked as read.
 */
#include "dtm/DeviceModel/transfers/OnlineConsistencyService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/base/BaseException.h"
#include "tests/support/Notified.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SmallDataSet.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;

namespace {
/// A device of two commands: one brings the parameters up to Unit, one the rest.
struct Line : ICommunication, ICommunicationOptimizer {
    // Records the id before the exchange, so a read that throws still shows up. The two lists keep
    // reads that skip hidden parameters apart from the others.
    void ReadParameter(int32_t id, WhenHidden whenHidden) override {
        (whenHidden == WhenHidden::Skip ? readIfVisible : read).push_back(id);
        exchange(id);
    }
    void WriteParameter(int32_t, Dependents) override {}
    void HandleCommunicationRequest(const CommunicationRequest*) override {}
    ICommunicationOptimizer* GetCommunicationOptimizer() override { return this; }

    void Erase(int32_t) override {}
    void Insert(int32_t) override {}
    // The comparison gives one of two keys, one for each command. The first parameter of a command
    // inserts its key and needs a read; later ones find the key there and do not.
    bool NeedsRead(int32_t id) override { return covered.insert(id > SmallDataSet::Unit).second; }
    void Clear() override { covered.clear(); }
    void ForgetReadCommand(int32_t) override {}

    std::function<void(int32_t)> exchange = [](int32_t) {};
    std::vector<int32_t> read, readIfVisible;
    std::set<bool> covered;
};

struct ConsistencyTest : testing::Test {
    ConsistencyTest() {
        data.memory.CreateEditBuffer();
        consistency.SetReadAllParameters(true);
    }

    RecordingCommonServices services;
    RecordingDTMBase base;
    SmallDataSet data{services};
    Line line;
    // The fixture's base serves two of the service's interfaces, so both kinds of calls land in
    // one list.
    COnlineConsistencyService consistency{line, data.memory, base, base};
};
} // namespace

TEST_F(ConsistencyTest, ARunReadsOneVisibleParameterForEachCommand) {
    data[SmallDataSet::Status].SetVisible(false);
    data[SmallDataSet::First].AddUpdater(std::make_unique<ResetsSecond>(data.memory, nullptr));
    // A pending edit that the run has to replace with the device's value.
    data.Value(SmallDataSet::Count).SetUInt16(7);
    line.exchange = [&](int32_t id) {
        const uint8_t same[2] = {0, 0}; // the device's value is the one before the edit
        if (id == SmallDataSet::Count)
            data.memory.SetRawValue(id, same);
    };

    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
    EXPECT_TRUE(consistency.IsConsistent());
    // Count stands for the first command and Day for the second. The hidden Status is passed over
    // in this round and asked for separately with the skipping read.
    EXPECT_THAT(line.read, ElementsAre(SmallDataSet::Count, SmallDataSet::Day));
    EXPECT_THAT(line.readIfVisible, ElementsAre(SmallDataSet::Status)) << "a reply may have shown it";
    // The received bytes equal those in the main buffer, yet the edit of 7 has to go: an unchanged
    // raw value is no reason to keep it.
    EXPECT_EQ(data.Value(SmallDataSet::Count).GetUInt16(), 0);
    EXPECT_EQ(data.Value(SmallDataSet::Second).GetUInt8(), 0);
    // Two reads make steps of 50, and 100 is told a second time before the run ends.
    EXPECT_THAT(base.TakeTold("ui"),
                ElementsAre(Notified(ConsistencyRunStarted), Notified(ConsistencyProgress, "0"),
                            Notified(ConsistencyProgress, "50"), Notified(ConsistencyProgress, "100"),
                            Notified(ConsistencyProgress, "100"), Notified(ConsistencyRunEnded, "success")));
}

TEST_F(ConsistencyTest, AFailureOrACancelEndsTheRunAndLeavesTheNextOneEverythingToRead) {
    // The exception does not leave the service; the run returns false and reports "error".
    line.exchange = [](int32_t) { throw CBaseException(ErrorCode::NoResponse); };
    EXPECT_FALSE(consistency.CreateConsistentOnlineDataSet());
    EXPECT_THAT(base.TakeTold(Notified(ConsistencyRunEnded)),
                ElementsAre(Notified(ConsistencyRunEnded, "error")));
    // The first command was marked as read before its exchange failed. If the mark stayed, the
    // next run would skip that command and miss its values.
    EXPECT_THAT(line.covered, testing::IsEmpty());

    line.read.clear();
    // The run is announced before it starts, so the cancel in between already applies to it and
    // nothing is read.
    consistency.AnnounceRun();
    consistency.Cancel();
    EXPECT_FALSE(consistency.CreateConsistentOnlineDataSet());
    EXPECT_FALSE(consistency.IsConsistent());
    EXPECT_THAT(line.read, testing::IsEmpty());
    EXPECT_THAT(base.TakeTold(), testing::AllOf(testing::Contains(Notified(ConsistencyRunEnded, "canceled")),
                                                testing::Contains("progress 100 end")));

    line.exchange = [](int32_t) {};
    // The cancel was used up by the run it ended.
    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
}

TEST_F(ConsistencyTest, NeitherALateCancelNorAQueuedReadAffectsTheNextRun) {
    // No run is announced or under way, so this cancel has nothing to act on and must not be kept
    // for later.
    consistency.Cancel();
    // Marks Day's command as read, as a read outside the run would. The run has to forget such
    // marks first, or it would leave that command out.
    line.NeedsRead(SmallDataSet::Day);
    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
    EXPECT_THAT(line.read, testing::Contains(SmallDataSet::Day));

    // The identity check failed, so the run that was cancelled never began.
    consistency.AnnounceRun();
    consistency.Cancel();
    // Announcing again starts afresh and drops the cancel that was meant for the run before.
    consistency.AnnounceRun();
    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
}
