#include "dtm/DtmSpecific/VatnorIdentificationService.h"

#include "tests/support/DtmStatusDouble.h"
#include "tests/support/ProcessLog.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/TransmitterDataSets.h"

#include <gtest/gtest.h>

namespace {

TEST(VatnorIdentificationServiceTest, KnowsItsTransmittersAndTakesOverTheirRevision) {
    struct Case {
        std::string reply;
        bool expected;
        uint8_t revision;
        bool logged = false;
    };
    TransmitterDataSets data;
    data.online.CreateEditBuffer();
    data.offline.CreateEditBuffer();
    ScriptedHartAccess device;
    DtmStatusDouble status;
    CVatnorIdentificationService service(device, data.container, status);
    for (const Case& example : {
             Case{"FE 14 2E 05 05 01 01 08 00 00 00 01", true, 1},
             Case{"FE 14 2E 05 05 02 01 08 00 00 00 01", true, 2},
             Case{"FE 14 2E 05 05 00 01 08 00 00 00 01", false, 2},
             Case{"FE 14 2E 05 05 04 01 08 00 00 00 01", false, 2},
             Case{"FE 11 2E 05 05 03 01 08 00 00 00 01", false, 2},
             Case{"FE 14 2F 05 05 03 01 08 00 00 00 01", false, 2},
             Case{"FE 14 2E 05 05", false, 2, true},
             Case{"", false, 2},
         }) {
        SCOPED_TRACE(example.reply);
        device.Expect(0).Reply(example.reply);
        const ProcessLog log;
        EXPECT_EQ(service.IsExpectedDeviceTypeConnected(), example.expected);
        EXPECT_EQ(!log.Text().empty(), example.logged);
        for (const CVirtualMemory* dataSet : {&data.online, &data.offline}) {
            EXPECT_EQ(GetCode(*dataSet, Transmitter::transmitter_revision), example.revision);
            EXPECT_FALSE(dataSet->EditBufferDiffers() || dataSet->IsModified()) << "no user has edited it";
        }
    }
}

} // namespace
