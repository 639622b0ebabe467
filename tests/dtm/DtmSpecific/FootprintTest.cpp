#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"

// An instance of the DTM may take 100 KiB: the rest is left to the FDT side.
TEST(FootprintTest, AFurtherDeviceModelFitsInto90KiB) {
    RecordingDTMBase base;
    ScriptedHartAccess line;
    const auto start = [&](CVatnorDeviceModel& model) {
        model.Initialize(base, line, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
        base.TakeTold();
        base.channelDocuments.clear();
    };
    CVatnorDeviceModel first;
    start(first);

    const size_t before = CountedMemory::bytesInUse;
    CVatnorDeviceModel further;
    start(further);
    EXPECT_LE(sizeof further + CountedMemory::bytesInUse - before, 90U * 1024);
}
