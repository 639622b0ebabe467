/*
 * Runs uploads and downloads between the offline data set and a scripted device. A transfer makes
 * the offline data set current, exchanges the listed parameters one by one, and tells progress,
 * audit events and save requests to the host. An upload that fails or is aborted puts back the
 * data set as it was, while a download stops at the first failure. The tests also cover aborts
 * that come too early or too late, and a second thread that saves and aborts during an upload.
 */
#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/exchange/HARTCommunicationService.h"
#include "dtm/DeviceModel/exchange/IIdentificationService.h"
#include "dtm/DeviceModel/records/AuditService.h"
#include "dtm/DeviceModel/records/PersistenceService.h"
#include "dtm/DeviceModel/transfers/DownloadService.h"
#include "dtm/DeviceModel/transfers/HartUploadService.h"
#include "dtm/base/BaseException.h"
#include "platform/threads/Clock.h"
#include "platform/threads/Wait.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/SmallDataSet.h"

#include <gmock/gmock.h>

#include <optional>

using testing::ElementsAre;

namespace {
// Answers the identity check made before a transfer; a test clears the flag to play a different
// device.
struct SomeDevice : IIdentificationService {
    DeviceIdentity Identify() override { return expected ? DeviceIdentity::Expected : DeviceIdentity::Other; }
    bool expected = true;
};

/// Does what the test says for each parameter.
struct Line : ICommunication {
    // Reads and writes share one hook, so a test scripts uploads and downloads in the same way. A
    // hook that throws plays a failed exchange.
    void ReadParameter(int32_t id, WhenHidden) override { exchange(id); }
    void WriteParameter(int32_t id, Dependents) override { exchange(id); }
    void HandleCommunicationRequest(const CommunicationRequest*) override {}
    // Transfers have to cope with a line that offers no optimizer.
    ICommunicationOptimizer* GetCommunicationOptimizer() override { return nullptr; }

    std::function<void(int32_t)> exchange = [](int32_t) {};
};
} // namespace

class TransferTest : public testing::Test {
protected:
    TransferTest() {
        // The fixture's data set is the offline one; another one is current outside transfers.
        data.container.AddDataSet(data.memory, OfflineDataSet);
        // The id 3 belongs to the data set that is current before a transfer and has to be current
        // again after it.
        data.container.AddDataSet(other, 3);
        data.container.SelectDataSet(3);
        data[SmallDataSet::First].AddUpdater(std::make_unique<ResetsSecond>(data.memory, nullptr));
        data.memory.CreateEditBuffer();
        // Without this, audit events would end in the log instead of reaching the host.
        audit.Start();
    }

    CUpDownLoadEnvironment Environment() { return Environment(line); }
    // The base plays the notification, the status, the persistence manager and the container, and
    // the audit service reports to it too. Their calls therefore land in one list, which lets a
    // test check the order across all of them.
    CUpDownLoadEnvironment Environment(ICommunication& communication) {
        return {.communication = communication,
                .parameters = data.container,
                .commonServices = services,
                .notification = base,
                .identification = &device,
                .dtmStatus = base,
                .persistenceManager = base,
                .audit = audit,
                .containerServices = base};
    }

    // Lists three parameters in a fixed order. First comes before Second, so a test can let one
    // exchange succeed and the next one fail.
    template <class Service>
    static void List(Service& service) {
        for (const int32_t id : {SmallDataSet::First, SmallDataSet::Second, SmallDataSet::Count})
            service.AddParameter(id);
    }

    /// The device sends this for First.
    void Receive(uint16_t value) {
        // The data set holds the number with its low byte first, so 7 becomes 07 00. Replies on
        // the wire, as in the test with scripted commands, have the high byte first.
        const uint8_t bytes[] = {static_cast<uint8_t>(value), static_cast<uint8_t>(value >> 8)};
        data.memory.SetRawValue(SmallDataSet::First, bytes);
    }

    TestClock clock;
    RecordingCommonServices services;
    RecordingDTMBase base;
    CVirtualMemory other{services, u"Other", DataSetKind::Online};
    SmallDataSet data{services};
    SomeDevice device;
    Line line;
    CAuditService audit{services, base};
    bool aborted = false;
};

TEST_F(TransferTest, AnUploadTellsItsProgressAndAsksForASave) {
    CHartUploadService upload(Environment());
    List(upload);
    // First receives a value; the other two reads succeed without changing anything.
    line.exchange = [&](int32_t id) {
        if (id == SmallDataSet::First)
            Receive(7);
    };
    EXPECT_TRUE(upload.PerformUploadFromDevice(aborted));
    EXPECT_FALSE(aborted);
    EXPECT_EQ(data.Value(SmallDataSet::First).GetUInt16(), 7);

    const std::vector<std::string> told = base.TakeTold();
    std::vector<std::string> brief;
    // Leaves out the audit texts and interface messages, which would tie the list to wording.
    // "audit begins" and "audit ends" have no colon and stay in.
    for (const std::string& entry : told)
        if (!entry.starts_with("audit: ") && !entry.starts_with("ui "))
            brief.push_back(entry);
    // Three parameters give steps of 33 in whole percent. Progress is told before the audit
    // transaction opens, and the save is asked for while it is still open, after the data set
    // state and the dirty mark are set.
    EXPECT_THAT(brief, ElementsAre("progress 0", "audit begins", "progress 0", "progress 33", "progress 66",
                                   "progress 99", "progress 100 end", "data set state 3", "dirty", "save",
                                   "audit ends"));
    EXPECT_THAT(told, testing::Contains(testing::HasSubstr("Upload finished.")));
}

TEST_F(TransferTest, AnUploadReadsItsParametersAndThenSendsTheCommandsOfItsList) {
    ScriptedHartAccess access;
    const CBaseLibraryInterfaces interfaces = base.Interfaces(&access);
    CHARTCommunicationService communication(interfaces, services, data.container);
    const auto addCommand = [&](uint8_t number, std::initializer_list<CTransactionItem> reply) {
        CHARTCommand command(number);
        // Transaction 0 sends no data and takes the reply apart into the given items in order.
        command.SetItems(0, {}, reply);
        communication.GetCommandAssembler()->AddCommand(std::move(command));
    };
    addCommand(1, {CTransactionItem::Parameter(SmallDataSet::Count),
                   CTransactionItem::Parameter(SmallDataSet::Second)});
    addCommand(9, {CTransactionItem::Parameter(SmallDataSet::Unit)});

    CHartUploadService upload(Environment(communication));
    // Tells the selector that Count is read with command 1, transaction 0. Command 9 needs no such
    // entry because the upload lists it directly.
    communication.GetCommandSelector().AddCommand(SmallDataSet::Count, 1, 0, CommandAccess::Read);
    upload.AddParameter(SmallDataSet::Count);
    upload.AddCommand({9, 0});

    // The reply fills Count with 00 07 and Second with 08, although Second is not in the upload's
    // list. The listed command 9 follows after the parameters.
    access.Expect(1).Reply("0007 08");
    access.Expect(9).Reply("0005");
    EXPECT_TRUE(upload.PerformUploadFromDevice(aborted));
    EXPECT_EQ(data.Value(SmallDataSet::Second).GetUInt8(), 8);
    EXPECT_EQ(data.Value(SmallDataSet::Unit).GetUInt16(), 5);

    // Command 1 succeeds and delivers 2 for Second before command 9 fails.
    access.Expect(1).Reply("0001 02");
    access.Expect(9).Fail(ErrorCode::NoResponse);
    EXPECT_FALSE(upload.PerformUploadFromDevice(aborted));
    // The value is 8 from the first upload and not the 2 just received, so a failing command
    // undoes what earlier commands of the same upload brought.
    EXPECT_EQ(data.Value(SmallDataSet::Second).GetUInt8(), 8);
    EXPECT_THAT(services.log,
                testing::Contains("0 Error during upload|Error executing the read command '9' with command "
                                  "number:\t9, transaction number:\t0."));
}

TEST_F(TransferTest, AnUploadThatFailsOrIsAbortedLeavesTheDataSetAndItsEditsAsTheyWere) {
    struct Case {
        const char* audit;
        bool abort;
    };
    // Both ends take the same path through the test, once with an exception from the line and once
    // with an abort. They differ in the audit text and in the aborted flag.
    for (const Case& ends : {Case{"Error during Upload. Before image was applied.", false},
                             Case{"Upload aborted. Before image was applied.", true}}) {
        SCOPED_TRACE(ends.audit);
        CUploadService upload(Environment());
        List(upload);
        // Gives Count an applied 1 and then a pending 2, so that the main buffer and the edit
        // buffer differ and a restore of just one of them would show.
        data.Value(SmallDataSet::Count).SetUInt16(1);
        data.memory.ApplyEditBuffer();
        data.Value(SmallDataSet::Count).SetUInt16(2); // an edit that nobody has applied yet

        // Disturbs what the upload has to put back: the modified mark, the availability of Count
        // and the value of First. The second parameter then ends the transfer. No transfer id was
        // set, and the abort counts all the same.
        line.exchange = [&](int32_t id) {
            EXPECT_EQ(data.container.GetCurrentDataSet(), &data.memory);
            data.memory.ResetModified(); // the frame saves half of the upload
            data[SmallDataSet::Count].SetAvailable(false);
            if (id == SmallDataSet::First)
                Receive(7);
            else if (ends.abort)
                upload.Abort(u"any");
            else
                throw CBaseException(ErrorCode::NoResponse);
        };
        EXPECT_FALSE(upload.PerformUploadFromDevice(aborted));
        EXPECT_EQ(aborted, ends.abort);
        EXPECT_EQ(data.Value(SmallDataSet::First).GetUInt16(), 0);
        EXPECT_EQ(data.Value(SmallDataSet::Second).GetUInt8(), 0);
        // The pending edit is back in the value, while the raw bytes below it hold the applied 1.
        EXPECT_EQ(data.Value(SmallDataSet::Count).GetUInt16(), 2);
        EXPECT_EQ(data.Value(SmallDataSet::Count).GetRawValue()[0], 1);
        EXPECT_TRUE(data[SmallDataSet::Count].IsAvailable());
        // The mark was cleared during the upload, but the restored values are not the ones that
        // were saved then, so the data set has to count as modified again.
        EXPECT_TRUE(data.memory.IsModified());
        EXPECT_EQ(data.container.GetCurrentDataSet(), &other);

        // Taking the entries also empties the list, so the second case does not see those of the
        // first.
        const std::vector<std::string> told = base.TakeTold();
        EXPECT_THAT(told, testing::Contains(testing::HasSubstr(ends.audit)));
        EXPECT_THAT(told, testing::Contains("progress 100 end"));
    }
    EXPECT_THAT(services.log,
                testing::Contains("0 Error during upload|##UPLOAD_SERVICE_ERROR_READING_PARAM"));
}

// Lets a second thread save and abort while the upload stores values. Which side finishes first is
// left open, and the final check accepts both outcomes.
TEST_F(TransferTest, TheFrameMaySaveAndAbortWhileAnUploadRuns) {
    CPersistenceService persistence(services, data.container, base);
    CUploadService upload(Environment());
    std::optional<Thread> frame;
    uint16_t value = 0;
    // A thousand reads keep the upload busy long enough for the other thread to get in between.
    for (int i = 0; i < 1000; ++i)
        upload.AddParameter(SmallDataSet::First);
    line.exchange = [&](int32_t) {
        {
            // The other thread reads the data set while it saves, so a value is stored under the
            // lock. The inner block releases it before the thread is started.
            const CDataSetLock lock(data.container);
            Receive(++value);
        }
        if (frame)
            return;
        // Started from the first exchange, so the save begins when the upload is already running.
        frame.emplace([&] {
            persistence.WriteToXML();
            // The upload may store further values after the save; they must not show as unsaved
            // changes while it is still running.
            EXPECT_FALSE(persistence.IsDirty());
            upload.Abort(u"any");
        });
    };
    upload.PerformUploadFromDevice(aborted);
    // The thread uses objects of this test, and its abort may come after the upload has ended, so
    // it has to finish before the result is read.
    WaitForSingleObject(*frame, INFINITE);
    // An aborted upload restores the initial 0; a completed one keeps the last value received.
    EXPECT_EQ(data.Value(SmallDataSet::First).GetUInt16(), aborted ? 0 : value);
}

TEST_F(TransferTest, ADownloadStopsAtTheFirstFailure) {
    CDownloadService download(Environment());
    List(download);
    std::vector<int32_t> written;
    line.exchange = [&](int32_t id) {
        if (id == SmallDataSet::Second)
            throw CBaseException(ErrorCode::RequestDenied);
        written.push_back(id);
    };
    EXPECT_FALSE(download.PerformDownloadToDevice(aborted));
    // The flag tells a failure from an abort; both return false.
    EXPECT_FALSE(aborted);
    // Second fails, so Count, which comes after it, is not tried.
    EXPECT_THAT(written, ElementsAre(SmallDataSet::First));
    EXPECT_THAT(services.log, testing::Contains("0 |##DOWNLOAD_SERVICE_ERROR_WRITING_PARAM"));
    // The progress is closed and a save is asked for even after a failure, but the data set does
    // not get the state that a successful transfer gives it.
    EXPECT_THAT(base.TakeTold(),
                testing::AllOf(testing::Contains("progress 100 end"), testing::Contains("save"),
                               testing::Not(testing::Contains("data set state 3"))));
}

TEST_F(TransferTest, AnotherDeviceIsLeftAlone) {
    CDownloadService download(Environment());
    List(download);
    // Fails the test if a write happens at all, since the identity check has to come before the
    // first exchange.
    line.exchange = [](int32_t) { FAIL() << "nothing may be written"; };
    device.expected = false;
    EXPECT_FALSE(download.PerformDownloadToDevice(aborted));
    // The progress display is ended on this early exit too, so it does not stay open.
    EXPECT_THAT(base.TakeTold(), testing::AllOf(testing::Contains("error: ##ERROR_CONNECTED_DEVICE"),
                                                testing::Contains("progress 100 end")));
}

// An abort names the transfer it is meant for. It may come before the start, after the end or
// while the next transfer is already asked for, and in each case it must hit the named one alone.
TEST_F(TransferTest, AnAbortCountsForTheTransferThatWasAskedForAndForNoOther) {
    CDownloadService download(Environment());
    List(download);
    int written = 0;
    line.exchange = [&](int32_t) { ++written; };

    download.SetTransferId(u"first");
    // The abort comes after the id is set but before the transfer starts. It is remembered, and
    // the transfer ends without a write.
    download.Abort(u"first");
    EXPECT_FALSE(download.PerformDownloadToDevice(aborted));
    EXPECT_TRUE(aborted);
    EXPECT_EQ(written, 0);

    // The first call used up the abort, so the same service now writes all three parameters.
    EXPECT_TRUE(download.PerformDownloadToDevice(aborted));
    EXPECT_EQ(written, 3);

    download.Abort(u"second"); // too late for it
    download.SetTransferId(u"third");
    EXPECT_TRUE(download.PerformDownloadToDevice(aborted));

    written = 0;
    // The abort comes from within the first write, and a new id follows at once. Setting that id
    // must not wipe out the abort of the running transfer, which therefore stops after one write.
    line.exchange = [&](int32_t) {
        ++written;
        download.Abort(u"third");
        download.SetTransferId(u"fourth"); // asked for before the third has ended
    };
    EXPECT_FALSE(download.PerformDownloadToDevice(aborted));
    EXPECT_EQ(written, 1);
}

TEST_F(TransferTest, UnappliedEditsAreDiscardedOnlyWhenTheUserSaysSo) {
    CDownloadService download(Environment());
    // Without pending edits the check passes and no dialog is shown.
    EXPECT_TRUE(download.CheckUnappliedData());
    EXPECT_THAT(base.TakeTold("dialog"), testing::IsEmpty());

    // The check has to find this edit in the offline data set, although another data set is
    // current at this point.
    data.Value(SmallDataSet::Count).SetUInt16(5);
    base.dialogAnswer = u"<FDT><Answer resultMessage='buttonCancel'/></FDT>";
    EXPECT_FALSE(download.CheckUnappliedData());
    // Cancelling stops the transfer and keeps the edit.
    EXPECT_EQ(data.Value(SmallDataSet::Count).GetUInt16(), 5);

    base.dialogAnswer = u"<FDT><Answer resultMessage='buttonOk'/></FDT>";
    EXPECT_TRUE(download.CheckUnappliedData());
    // Confirming drops the edit, and the value falls back to the applied 0.
    EXPECT_EQ(data.Value(SmallDataSet::Count).GetUInt16(), 0);
}
