#include "dtm/DeviceModel/exchange/HARTIdentificationService.h"

#include "tests/support/ScriptedHartAccess.h"

#include <gtest/gtest.h>

namespace {

constexpr HartDeviceKind Kind{.manufacturer = 0x17, .deviceType = 0x02, .deviceRevision = 0x03};

TEST(HARTIdentificationServiceTest, ComparesTheKindInTheReply) {
    struct Case {
        std::string reply;
        bool expected;
        bool any;
    };
    for (const Case& example :
         {Case{"FE 17 02 05 05 03 01", true, true}, Case{"FE 17 02 05 05 04 01", false, true},
          Case{"FE 17 02 05 05", false, true}, Case{"", false, false}}) {
        SCOPED_TRACE(example.reply);
        ScriptedHartAccess device;
        device.Expect(0).Reply(example.reply);
        EXPECT_EQ(CHARTIdentificationService(device, Kind).IsExpectedDeviceTypeConnected(), example.expected);
        device.Expect(0).Reply(example.reply);
        CHARTIdentificationService withoutKind(device, {});
        EXPECT_FALSE(withoutKind.IsExpectedDeviceTypeConnected());
        device.Expect(0).Reply(example.reply);
        withoutKind.AcceptAnyDevice();
        EXPECT_EQ(withoutKind.IsExpectedDeviceTypeConnected(), example.any);
    }
}

TEST(HARTIdentificationServiceTest, AFailureCountsAsAnotherDevice) {
    ScriptedHartAccess device;
    device.Expect(0).Fail(ErrorCode::NoResponse);
    EXPECT_FALSE(CHARTIdentificationService(device, Kind).IsExpectedDeviceTypeConnected());
    device.refuseOwnership = true;
    EXPECT_FALSE(CHARTIdentificationService(device, Kind).IsExpectedDeviceTypeConnected());
}

} // namespace
