#include "platform/threads/Clock.h"
#include "tests/support/Conversation.h"

#include <gmock/gmock.h>

#include <limits>

using namespace Simulation;
using testing::StartsWith;

namespace {

struct SimulatedTransmitterTest : testing::Test {
    /// The pressure is at half of the range.
    static SimulatedTransmitter Create(uint8_t revision = 3) {
        SimulatedTransmitter device(
            {.revision = revision, .accessCodeA = {0xA1, 0xA2}, .accessCodeB = {0xB1, 0xB2}});
        device.Expose({.mean = 20000, .swing = 0});
        return device;
    }

    TestClock clock;
    SimulatedTransmitter device = Create();
};

TEST_F(SimulatedTransmitterTest, ANewOneMeasuresAPressureInMillibar) {
    Converse(device, {
                         {"0", "00 00  FE 14 2E 05 05 03 07 10 00 100001"},
                         {"1", "00 00  08 43480000"},
                         {"2", "00 00  41400000 42480000"},
                         {"3", "00 00  41400000  08 43480000  06 4039A5F7  20 41BC0000  20 41DA0000"},
                         {"11 414B71C30C60", "00 00  FE 14 2E 05 05 03 07 10 00 100001"},
                         {"11 000000000000", "nothing"},
                         {"13", "00 00  414B71C30C60  18514481705415280630F5E0  0C 05 7C"},
                         {"14", "00 00  001267  08 447A0000 C47A0000 41200000"},
                         {"15", "00 00  00 00  08 43C80000 00000000  3F000000  00 14"},
                         {"16", "00 00  01E240"},
                         {"48", "00 00  00000000000000000000000000000000"},
                         {"54 00", "00 00  00 001267  08 447A0000 C47A0000  3F000000 41200000"},
                         {"54 02", "00 00  02 001267  20 42FA0000 C2200000  00000000 3F800000"},
                         {"110", "00 00  08 43480000  06 4039A5F7  20 41BC0000  20 41DA0000"},
                         {"130", "00 00  08 447A0000 00000000"},
                         {"133 00", "00 00  00 08 00000000 00000000"},
                         {"134", "00 00  00"},
                         {"137", "00 00  01"},
                         {"139", "00 00  00"},
                         {"141 01", "00 00  01 00000000"},
                         {"142", "00 00  00 00 332E30322E3031313720"},
                         {"99", "40 00"},
                     });
}

TEST_F(SimulatedTransmitterTest, StoresWritesAndSetsConfigurationChanged) {
    const std::string message(48, '5');
    Converse(device, {
                         {"6 00", "00 40  00"},
                         {"38", "00 00"},
                         {"17 " + message, "00 40" + message},
                         {"12", "00 40" + message},
                         {"18 414B71C30C61 18514481705415280630F5E1 1F 0C 63",
                          "00 40  414B71C30C61 18514481705415280630F5E1 1F 0C 63"},
                         {"13", "00 40  414B71C30C61 18514481705415280630F5E1 1F 0C 63"},
                         {"18 414B71C30C60 18514481", "05 40"},
                         {"13", "00 40  414B71C30C61 18514481705415280630F5E1 1F 0C 63"},
                         {"19 000007", "00 40  000007"},
                         {"59 14", "00 40  14"},
                         {"59 04", "04 40"},
                         {"135 01", "00 40  01"},
                         {"136 00", "00 40  00"},
                         {"137", "00 40  00"},
                         {"138 01", "00 40  01"},
                         {"138 02", "02 40"},
                         {"139", "00 40  01"},
                         // In steps of a hundredth of a second.
                         {"34 3F4CE704", "08 40  3F4CCCCD"},
                         {"34 42040000", "03 40"},
                         // Command 127 needs the access codes.
                         {"127 0F 01 61 A1A2", "00 40  0F10 52545135312D42202020202020202020"},
                         {"127 0F 01 61 B1B2", "02 40"},
                         {"127 1F 02 19 80 B1B2", "00 40"},
                         {"127 1F 02 19 00 A1A2", "02 40"},
                         {"127 0F 01 19 B1B2", "00 40  0F01 81"},
                         {"127 37 00 A1A2", "00 50"},
                         {"48", "00 50  08000000000000000000000000000000"},
                         {"42", "00 40"},
                         {"1", "00 60  08 43480000"},
                         {"1", "00 40  08 43480000"},
                     });
}

TEST_F(SimulatedTransmitterTest, TheRangeFollowsTheUnitAndDrivesTheCurrent) {
    Converse(device, {
                         {"44 07", "00 40  07"},
                         {"15", "00 40  00 00  07 3ECCCCCD 00000000  3F000000  00 14"},
                         {"14", "00 40  001267  07 3F800000 BF800000 3C23D70A"},
                         // 200 mbar are now the top of the range; 2 bar and an empty span are refused.
                         {"35 08 43480000 42C80000", "00 40  08 43480000 42C80000"},
                         {"2", "00 40  41A00000 42C80000"},
                         {"35 07 40000000 00000000", "0B 40"},
                         {"35 07 3F000000 3F000000", "1D 40"},
                         {"35 39 3F000000 00000000", "02 40"},
                         {"35 08 40A00000 00000000", "0E 54  08 40A00000 00000000"},
                         {"48", "00 54  00100000000000000100000000000000"},
                     });
}

TEST_F(SimulatedTransmitterTest, AFlowIsTheRootOfThePressure) {
    device.Expose({.mean = 10000, .swing = 0});
    Converse(device, {
                         {"129 00 F2", "00 40  00 F2"},
                         {"1", "00 40  39 42480000"},
                         {"44 07", "0C 40"},
                         {"128 00 1C 41200000 00000000", "00 40  00 00 1C 41200000 00000000"},
                         {"133 00", "00 40  00 1C 41200000 00000000"},
                         {"1", "00 40  1C 40A00000"},
                         {"2", "00 40  41400000 42480000"},
                         // Range and trim points stay pressures.
                         {"14", "00 40  001267  06 41680F75 C1680F75 3E1484C6"},
                         {"15", "00 40  00 F2  06 40B9A5F7 00000000  3F000000  00 14"},
                         {"130", "00 40  1C 41680F75 00000000"},
                         {"140 00 41A00000", "00 40  00 41A00000"},
                         {"47 00", "00 40  00"},
                         {"1", "00 40  08 42C80000"},
                         // The other variable is independent.
                         {"129 01 F0", "00 40  01 F0"},
                         {"53 01 08", "0C 40"},
                         {"53 01 1C", "00 40  01 1C"},
                         {"54 01", "00 40  01 001267  08 447A0000 C47A0000  3F000000 41200000"},
                         {"110", "00 40  08 42C80000  1C 42480000  20 41BC0000  20 41DA0000"},
                     });
    // Below the cutoff there is no flow.
    device.Expose({.mean = 1000, .swing = 0});
    Converse(device, {
                         {"34 00000000", "00 40  00000000"},
                         {"47 F2", "00 40  F2"},
                         {"140 00 00000000", "00 40  00 00000000"},
                         {"1", "00 40  39 417CFB72"},
                         {"140 00 41A00000", "00 40  00 41A00000"},
                         {"1", "00 40  39 00000000"},
                     });
}

TEST_F(SimulatedTransmitterTest, TheCurrentIsFixedTrimmedAndReleased) {
    Converse(device, {
                         {"45 40800000", "09 00"},
                         {"40 40800000", "00 18  40800000"},
                         {"48", "00 18  00080000000000000000000100000000"},
                         {"2", "00 18  40800000 42480000"},
                     });
    EXPECT_NEAR(device.ReadMeter(), 4.023, 1e-9);
    Converse(device, {{"45 4080BC6A", "00 58  4080BC6A"}});
    EXPECT_NEAR(device.ReadMeter(), 4, 1e-6);
    Converse(device, {{"46 41A00000", "09 58"}, {"40 41A00000", "00 58  41A00000"}});
    EXPECT_NEAR(device.ReadMeter(), 20.032, 1e-6);
    Converse(device, {{"46 41A04189", "00 58  41A04189"}});
    EXPECT_NEAR(device.ReadMeter(), 20, 1e-5);
    Converse(device, {
                         {"40 00000000", "00 40  41400000"},
                         {"40 41C80000", "03 40"},
                         // In multidrop mode the loop current is fixed.
                         {"6 01", "00 58  01"},
                         {"40 41A00000", "0B 58"},
                         {"135 01", "0B 58"},
                         {"2", "00 58  40800000 42480000"},
                         {"6 00", "00 40  00"},
                     });
}

TEST_F(SimulatedTransmitterTest, TheSensorIsTrimmedAtTwoPressures) {
    Converse(device, {{"34 00000000", "00 40  00000000"}, {"43", "09 40"}});
    device.Expose({.mean = 300, .swing = 0});
    Converse(device, {
                         {"43", "00 40"},
                         {"1", "00 40  08 00000000"},
                         {"132 08 40A00000", "00 40  08 40A00000"},
                         // Too near to the lower point.
                         {"131 08 41200000", "0A 40"},
                     });
    device.Expose({.mean = 30300, .swing = 0});
    Converse(device, {
                         {"131 08 44480000", "0A 40"},
                         {"131 08 439B0000", "00 40  08 439B0000"},
                         {"130", "00 40  08 439B0000 40A00000"},
                         {"1", "00 40  08 439B0000"},
                     });
}

TEST_F(SimulatedTransmitterTest, TakesItsOwnLimitsInEachUnit) {
    for (const std::string unit : {"01", "02", "03", "04", "05", "06", "07", "08", "09", "0A", "0B", "0C",
                                   "0D", "0E", "ED", "91", "F0"}) {
        Ask(device, "44 " + unit);
        // After the status come the serial number, the unit, the limits and the minimum span.
        const std::string sensor = Ask(device, "14"), limits = sensor.substr(12, 16),
                          span = sensor.substr(28);
        for (const std::string& range : {limits, span + "00000000"})
            EXPECT_THAT(Ask(device, "35 " + unit + range), StartsWith("00")) << unit;
    }
}

TEST_F(SimulatedTransmitterTest, AFailedSensorCannotBeTrimmed) {
    device.Expose({.mean = std::numeric_limits<double>::quiet_NaN(), .swing = 0});
    Converse(device, {{"43", "09 14"}, {"131 08 43480000", "09 14"}, {"132 08 00000000", "09 14"}});
    device.Expose({.mean = 20000, .swing = 0});
    Converse(device, {{"1", "00 00  08 43480000"}});
}

TEST_F(SimulatedTransmitterTest, WhatItCannotHoldBecomesTheNearestPossibleValue) {
    device.Expose({.mean = 800, .swing = 0});
    device.State().nearestPossible = [](float number) { return std::min(number, 16.0F); };
    Converse(device, {
                         {"34 41A00000", "08 40  41800000"},
                         {"35 08 41A00000 00000000", "00 40  08 41800000 00000000"},
                         {"128 01 06 00000000 41A00000", "00 40  00 01 06 00000000 41800000"},
                         {"140 00 41A00000", "00 40  00 41800000"},
                     });
    device.State().tellsNearest = false;
    Converse(device, {{"34 41A00000", "00 40  41800000"}});
}

TEST_F(SimulatedTransmitterTest, APlantHasOthersToo) {
    device = SimulatedTransmitter(
        {.accessCodeA = {1}, .accessRefusal = 16, .privateLabel = 250, .missingCommands = {59}});
    device.Expose({.mean = 20000, .swing = 0});
    device.State().secondary = MeasuredVariable(3, UnitCode::NotUsed);
    device.State().alarm = 250;
    Converse(device, {
                         {"127 0F 01 61 0000", "10 00"},
                         {"127 0F 01 19 0000", "00 00  0F01 01"},
                         {"15", "00 00  FA 00  08 43C80000 00000000  3F000000  00 FA"},
                         {"59 05", "40 00"},
                         {"110", "00 00  08 43480000  FA 7FC00000  20 41BC0000  20 41DA0000"},
                         {"53 01 FA", "0C 00"},
                         {"53 01 08", "00 40  01 08"},
                     });
}

TEST_F(SimulatedTransmitterTest, WriteProtectionAllowsOnlyReads) {
    device.SetWriteProtected(true);
    for (const char* const write : {"6 01",
                                    "17 00",
                                    "18 00",
                                    "19 000007",
                                    "34 3F800000",
                                    "35 07 3F000000 00000000",
                                    "38",
                                    "40 40800000",
                                    "43",
                                    "44 07",
                                    "45 40800000",
                                    "46 41A00000",
                                    "47 F2",
                                    "53 00 07",
                                    "59 14",
                                    "128 00 07 00000000 00000000",
                                    "129 00 F2",
                                    "131 08 43480000",
                                    "132 08 43480000",
                                    "135 01",
                                    "136 00",
                                    "138 01",
                                    "140 00 41200000"})
        EXPECT_EQ(Ask(device, write), "0700") << write;
    Converse(device, {
                         {"127 1F 02 19 80 B1B2", "02 00"},
                         {"127 0F 01 19 B1B2", "00 00  0F01 01"},
                         {"15", "00 00  00 00  08 43C80000 00000000  3F000000  01 14"},
                     });
}

TEST_F(SimulatedTransmitterTest, OlderRevisionsKnowLess) {
    SimulatedTransmitter first = Create(1);
    Converse(first, {
                        {"0", "00 00  FE 14 2E 05 05 01 07 10 00 100001"},
                        {"44 F0", "0C 00"},
                        {"47 F2", "02 00"},
                        {"47 F1", "00 40  F1"},
                        {"142", "40 40"},
                        // The sensor has its own unit.
                        {"14", "00 40  001267  06 41680F75 C1680F75 3E1484C6"},
                    });
    SimulatedTransmitter second = Create(2);
    Converse(second, {{"44 F0", "00 40  F0"}, {"47 F2", "00 40  F2"}, {"142", "40 40"}});
}

} // namespace
