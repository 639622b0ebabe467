/*
 * Compares the exact bytes of requests and replies with the command tables that the initializer
 * sets up. Reading or writing a parameter makes the service pick a command and build its request
 * from the online data set; the scripted device checks that request and answers, and the reply is
 * split back into parameters. The tests pick commands with packed bits, selector bytes, filler
 * bytes or a trailing code.
 */
#include "dtm/DtmSpecific/CommandInitializer.h"

#include "dtm/DeviceModel/exchange/HARTCommunicationService.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/TransmitterDataSets.h"

#include <gtest/gtest.h>

namespace {

using namespace Transmitter;

/// Checks the bytes that are exchanged when a parameter is read or written.
struct CommandInitializerTest : testing::Test {
    CommandInitializerTest() {
        // The initializer is a temporary: it fills the service's assembler and selector and is not
        // needed afterwards. The two byte pairs come back at the end of the requests of command
        // 127.
        CCommandInitializer(*service.GetCommandAssembler(), service.GetCommandSelector(),
                            {.a = {0xA1, 0xA2}, .b = {0xB1, 0xB2}})
            .Initialize();
    }

    std::u16string Text(ParameterId id) {
        return data.online.GetPrimitiveParameter(id).GetEngineeringValue();
    }
    CValueWrapper& Value(ParameterId id) { return data.online.GetPrimitiveParameter(id).GetValueWrapper(); }

    RecordingDTMBase base;
    TransmitterDataSets data;
    ScriptedHartAccess device;
    const CBaseLibraryInterfaces interfaces = base.Interfaces(&device);
    CHARTCommunicationService service{interfaces, data.commonServices, data.container};
};

TEST_F(CommandInitializerTest, ReadsTheIdentity) {
    device.Expect(0).Reply("FE 14 2E 05 05 02 07 1A 01 01 02 03");
    service.ReadParameter(device_id, WhenHidden::Read);
    EXPECT_EQ(Text(transmitter_revision), u"2");
    // Hardware revision and signaling code share the byte 1A, binary 00011 010: the upper five
    // bits give 3 and the lower three give 2.
    EXPECT_EQ(Text(hardware_revision), u"3");
    EXPECT_EQ(Text(physical_signaling_code), u"2");
    EXPECT_EQ(Text(device_flags), u"1");
    // Three bytes with the high one first: 1 * 65536 + 2 * 256 + 3 = 66051.
    EXPECT_EQ(Text(device_id), u"66051");
}

TEST_F(CommandInitializerTest, WritesTheRangeWithItsUnit) {
    Value(primary_units).SetUInt8(7);
    Value(primary_upper_range_value).SetFloat(2);
    // Writing one limit sends the unit and both limits: 07, then 2.0 as 40000000, then the lower
    // limit 0. Values of the other fields are taken from the data set, so they have to be right
    // before the write.
    device.Expect(35, "07 40000000 00000000").Reply("07 40000000 00000000");
    service.WriteParameter(primary_upper_range_value, Dependents::Leave);
}

TEST_F(CommandInitializerTest, OneCommandServesAllVariables) {
    Value(secondary_units).SetUInt8(8);
    // The leading byte names the variable, here 01 for the secondary one; the primary one below is
    // sent as 00. It comes from the command chosen, as the test does not set it.
    device.Expect(53, "01 08").Reply("01 08");
    service.WriteParameter(secondary_units, Dependents::Leave);

    device.Expect(129, "00 F0").Reply("00 F0");
    Value(primary_output_transfer_function).SetUInt8(0xF0);
    service.WriteParameter(primary_output_transfer_function, Dependents::Leave);
}

TEST_F(CommandInitializerTest, AVariableWithoutSerialNumberStillTakesItsThreeBytes) {
    // The request carries this code, so it has to be set before the command is executed. It also
    // decides which parameters the reply goes to.
    Value(transmitter_variable_code).SetUInt8(1);
    device.Expect(54, "01").Reply("01 00 30 39 07 42C80000 C2C80000 3F800000 40000000");
    service.ExecuteCommand({54, 0});
    // The unit 07 stands behind the three bytes 00 30 39. Were these not skipped for a variable
    // without a serial number, the unit and all the numbers after it would be read from the wrong
    // place.
    EXPECT_EQ(Text(secondary_units), u"7");
    EXPECT_EQ(Value(dummy_float).GetFloat(), 2);

    Value(transmitter_variable_code).SetUInt8(0);
    device.Expect(54, "00").Reply("00 00 30 39 07 42C80000 C2C80000 3F800000 40000000");
    service.ExecuteCommand({54, 0});
    // Hexadecimal 003039 is 12345, and the text is padded on the left to seven characters.
    EXPECT_EQ(Text(sensor_serial_number), u"  12345");
    EXPECT_EQ(Text(sensor_units), u"7");
    // C2C80000 is -100 as a float, the second of the four numbers; the last one, 40000000, is 2.
    EXPECT_EQ(Value(primary_lower_range_limit).GetFloat(), -100);
    EXPECT_EQ(Value(primary_minimum_span).GetFloat(), 2);
}

TEST_F(CommandInitializerTest, TheProtectedCommandEndsWithItsAccessCode) {
    // The text begins after two leading bytes of the reply, and the bytes 20 at its end are
    // spaces. The read is asked for by one parameter and its text arrives in another.
    device.Expect(127, "0F 01 61 A1A2").Reply("00 00 52 54 4D 33 31 2D 41 20 20 20 20 20 20 20 20 20");
    service.ReadParameter(modelcodeparameternumber, WhenHidden::Read);
    EXPECT_TRUE(Text(modelcode).starts_with(u"RTM31-A"));

    // This parameter's request ends with the other byte pair, so the pair depends on what is
    // accessed.
    device.Expect(127, "0F 01 19 B1B2").Reply("00 00 81");
    service.ReadParameter(M1_Display, WhenHidden::Read);
    // The reply byte 81 is 129, but the value is 128: the lowest bit is not taken over. The write
    // below sends 80 accordingly.
    EXPECT_EQ(Text(M1_Display), u"128");

    device.Expect(127, "1F 02 19 80 B1B2");
    service.WriteParameter(M1_Display, Dependents::Leave);
    // This write carries no value: between the command's two leading bytes and the closing pair
    // there is nothing else.
    device.Expect(127, "37 00 A1A2");
    service.WriteParameter(FactoryOffline, Dependents::Leave);
}

} // namespace
