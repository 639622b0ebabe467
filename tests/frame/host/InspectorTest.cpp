#include "tests/support/TestFrame.h"

namespace {
struct CountingListener : Host::FrameListener {
    int violations = 0;
    void OnViolation(std::u16string_view) override { ++violations; }
};
} // namespace

TEST(Inspector, NoticesWrongDocumentsAndCallsOnAnotherThread) {
    CountingListener listener;
    const Host::Inspector inspector(InspectingFrame(), listener);
    constexpr std::u16string_view schema = u"FDTOperationPhaseSchema";
    inspector.Read(u"<FDT xmlns='x-schema:FDTOperationPhaseSchema.xml' operationPhase='runtime'/>", schema);
    inspector.CheckThread();
    EXPECT_EQ(listener.violations, 0);

    for (const auto* wrong :
         {u"<FDT xmlns='x-schema:FDTOperationPhaseSchema.xml'/>", u"<FDT/>", u"<FDT", u""})
        inspector.Read(wrong, schema);
    WaitForSingleObject(Thread([&] { inspector.CheckThread(); }), INFINITE);
    EXPECT_EQ(listener.violations, 5);
}
