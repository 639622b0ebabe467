/*
 * Checks when audit events reach the host and what becomes of those that cannot. The service has
 * to be started and a transaction opened before an event is passed on; otherwise the event ends in
 * the log of the common services and nothing is thrown. Cached events wait for a commit, which may
 * run on another thread than the one that adds them.
 */
#include "dtm/DeviceModel/records/AuditService.h"

#include "platform/threads/Wait.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct AuditTest : testing::Test {
    RecordingCommonServices services;
    RecordingDTMBase base;
    CAuditService audit{services, base};
};
} // namespace

TEST_F(AuditTest, SendsEventsOnlyInsideATransaction) {
    audit.LogEvent(u"<a/>", AuditDelivery::AtOnce);
    EXPECT_THAT(services.log, ElementsAre("0 Fail to log audit trail event: service not started yet.|<a/>"));

    services.log.clear();
    // Starting the service is not enough: without a transaction the event is still logged as a
    // failure, now with a different reason, and the host hears nothing.
    audit.Start();
    audit.LogEvent(u"<a/>", AuditDelivery::AtOnce);
    EXPECT_THAT(services.log, ElementsAre(testing::HasSubstr("Fail to log audit event.|")));
    EXPECT_THAT(services.log.front(), testing::HasSubstr("##AUDIT_TRAIL_NOT_STARTED"));
    EXPECT_THAT(base.TakeTold(), IsEmpty());

    EXPECT_TRUE(audit.StartTransaction());
    audit.LogEvent(u"<a/>", AuditDelivery::AtOnce);
    EXPECT_TRUE(audit.StopTransaction());
    EXPECT_THAT(base.TakeTold(), ElementsAre("audit begins", "audit: <a/>", "audit ends"));

    // The host can refuse a transaction, and the caller learns of it from the return value.
    base.auditAccepted = false;
    EXPECT_FALSE(audit.StartTransaction());
}

TEST_F(AuditTest, CachesEventsAndSendsThemInOrder) {
    audit.Start();
    audit.StartTransaction();
    // Drops the "audit begins" entry, so that the checks below see just the events.
    base.TakeTold();
    audit.LogEvent(u"<a/>", AuditDelivery::Cached);
    audit.LogEvent(u"<b/>", AuditDelivery::Cached);
    audit.CommitCachedEvents();
    EXPECT_THAT(base.TakeTold(), ElementsAre("audit: <a/>", "audit: <b/>"));

    // This event is cached inside a transaction, but the service stops before the commit. It costs
    // one log entry and is dropped, so a restart cannot send it late.
    audit.LogEvent(u"<c/>", AuditDelivery::Cached);
    audit.Stop();
    audit.CommitCachedEvents();
    audit.Start();
    audit.CommitCachedEvents();
    EXPECT_THAT(base.TakeTold(), IsEmpty()) << "what could not be sent is gone";
    EXPECT_THAT(services.log, testing::SizeIs(1));
}

TEST_F(AuditTest, AnInnerTransactionDoesNotEndTheOuterOne) {
    audit.Start();
    EXPECT_TRUE(audit.StartTransaction());
    EXPECT_TRUE(audit.StartTransaction());
    // Transactions nest: the inner pair returns true but tells the host nothing, and the event
    // after it still belongs to the outer transaction.
    EXPECT_TRUE(audit.StopTransaction());
    audit.LogEvent(u"<a/>", AuditDelivery::AtOnce);
    EXPECT_TRUE(audit.StopTransaction());
    EXPECT_THAT(base.TakeTold(), ElementsAre("audit begins", "audit: <a/>", "audit ends"));
}

TEST_F(AuditTest, OneThreadMayFillTheCacheWhileAnotherCommitsIt) {
    constexpr size_t count = 500;
    audit.Start();
    audit.StartTransaction();
    const Thread frame([&] {
        for (size_t i = 0; i < count; ++i)
            audit.LogEvent(u"<a/>", AuditDelivery::Cached);
    });
    // A timeout of zero polls the thread, so commits keep running while it is adding events.
    while (WaitForSingleObject(frame, 0) != WAIT_OBJECT_0)
        audit.CommitCachedEvents();
    // Picks up what was cached after the last commit in the loop. The thread has ended, so the
    // count must now be exact, with no event lost or sent twice.
    audit.CommitCachedEvents();
    EXPECT_THAT(base.TakeTold("audit: "), testing::SizeIs(count));
}
