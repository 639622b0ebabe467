#include "frame/simulation/HartLine.h"
#include "dtm/base/Conversions.h"
#include "platform/text/Utf.h"
#include "platform/threads/Clock.h"

#include <gmock/gmock.h>

using namespace Simulation;

namespace {

struct HartLineTest : testing::Test {
    /// "command first-status data", or "nothing".
    std::string Exchange(uint8_t command, std::span<const uint8_t> request = {}) {
        const auto reply = line.Exchange(command, request);
        return reply ? std::to_string(reply->command) + ' ' + std::to_string(reply->firstStatus) + ' ' +
                           ToUtf8(CConversions::to_hex_string(reply->data))
                     : "nothing";
    }

    TestClock clock;
    SimulatedTransmitter device;
    HartLine line{device};
};

TEST_F(HartLineTest, EachFaultHappensAsOftenAsItWasInjected) {
    struct Case {
        Fault fault;
        const char* arrives;
    };
    for (const Case& wrong :
         {Case{Fault::NoReply, "nothing"}, Case{Fault::LateReply, "134 0 00"}, Case{Fault::Busy, "16 32 "},
          Case{Fault::CommunicationError, "16 136 "}, Case{Fault::ShortReply, "16 0 01"},
          Case{Fault::LongReply, "16 0 01E240FFFFFF"}, Case{Fault::WrongCommand, "17 0 01E240"},
          Case{Fault::UnknownResponseCode, "16 99 "}}) {
        EXPECT_EQ(Exchange(134), "134 0 00");
        line.Inject(wrong.fault);
        EXPECT_EQ(Exchange(16), wrong.arrives);
        EXPECT_EQ(Exchange(16), "16 0 01E240");
    }
    line.Inject(Fault::Busy, HartLine::Always);
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(Exchange(16), "16 32 ");
    line.Repair();
    EXPECT_EQ(Exchange(16), "16 0 01E240");
}

TEST_F(HartLineTest, ARefusalCarriesTheStatusOfTheDevice) {
    device.Expose({.mean = 2 * Sensor::UpperLimit, .swing = 0});
    clock.Turn(10000); // for the damping
    const uint8_t alarm = line.Exchange(16, {})->deviceStatus;
    EXPECT_NE(alarm, 0);
    for (const Fault fault : {Fault::Busy, Fault::UnknownResponseCode}) {
        line.Inject(fault);
        EXPECT_EQ(line.Exchange(16, {})->deviceStatus, alarm);
    }
}

TEST_F(HartLineTest, ACommandIsExecutedWhenItsReplyIsLostButNotWhenItIsDamaged) {
    const uint8_t enabled[] = {1}, disabled[] = {0};
    line.Inject(Fault::NoReply);
    Exchange(136, disabled);
    EXPECT_EQ(Exchange(137), "137 0 00");
    line.Inject(Fault::CommunicationError);
    Exchange(136, enabled);
    EXPECT_EQ(Exchange(137), "137 0 00");
}

TEST_F(HartLineTest, ReconnectsAfterALostLink) {
    line.Inject(Fault::LinkLost, 2);
    EXPECT_EQ(Exchange(16), "nothing");
    EXPECT_FALSE(line.IsConnected());
    EXPECT_FALSE(line.Connect());
    EXPECT_EQ(Exchange(16), "nothing");
    EXPECT_TRUE(line.Connect());
    EXPECT_EQ(Exchange(16), "16 0 01E240");
}

TEST_F(HartLineTest, CountsWhatGoesOverTheLine) {
    Exchange(16);
    // Five preambles, delimiter, address, command, count and checksum, and the other way five bytes more.
    EXPECT_EQ(line.GetTraffic().exchanges, 1);
    EXPECT_EQ(line.GetTraffic().bytes, 14 + 19);
    EXPECT_NEAR(line.GetTraffic().Duration().count(), 0.3025, 1e-9);
}

} // namespace
