// What the DTM says of the values that the transmitter changes by itself.
#include "tests/support/HostedDtm.h"

using namespace testing;
using namespace Transmitter;
using Simulation::Fault;
using Simulation::HartLine;

namespace {

class Measurements : public HostedDtm {
protected:
    void SetUp() override {
        StartOnline();
        OpenOnlineView();
        state.sensor.Expose({.mean = 10000, .swing = 0});
        ReadAll();
    }
    void ReadAll() {
        for (const auto* id : {u"7", u"8", u"20", u"76"})
            EXPECT_TRUE(Manage(OnlineView, Action::ReadParameter, id));
        Settle();
    }
    /// Those of the parameters that the DTM does not know.
    std::vector<ParameterId> Missing() const {
        std::vector<ParameterId> missing;
        for (const ParameterId id : {device_status, primary_value, secondary_value, analog_value,
                                     xmtr_specific_status_0, analog_output_fixed1, tag, modelcode,
                                     primary_units, primary_upper_range_value, firmware_version_string})
            if (Host::ValueOf(Describe(OnlineView, id), u"//@available") == u"0")
                missing.push_back(id);
        return missing;
    }
    std::string WithUnit(ParameterId id) const {
        return Shown(OnlineView, id) + ' ' + ToUtf8(Host::ValueOf(Describe(OnlineView, id), u"//@unit"));
    }
};

constexpr auto All = {device_status, primary_value,          secondary_value,
                      analog_value,  xmtr_specific_status_0, analog_output_fixed1};

TEST_F(Measurements, WhatALostAnswerWouldHaveToldIsNotAvailableUntilTheNextOne) {
    ASSERT_THAT(Missing(), IsEmpty());
    for (const Fault fault : {Fault::NoReply, Fault::LinkLost}) {
        SCOPED_TRACE(static_cast<int>(fault));
        line.Inject(fault, HartLine::Always);
        EXPECT_TRUE(Manage(OnlineView, Action::ReadParameter, u"7"));
        Settle();
        EXPECT_THAT(Missing(), ElementsAre(device_status, primary_value));
        ReadAll();
        EXPECT_TRUE(Manage(OnlineView, Action::ReadParameter, u"14"));
        Settle();
        EXPECT_THAT(Missing(), ElementsAreArray(All)) << "but no setting";
        line.Repair();
        ReadAll();
        EXPECT_THAT(Missing(), IsEmpty());
    }
}

TEST_F(Measurements, ADamagedRequestBringsNoStatus) {
    state.loop.Fix(20);
    ReadAll();
    const std::string fixed = Shown(OnlineView, device_status);
    line.Inject(Fault::CommunicationError, HartLine::Always);
    ReadAll();
    EXPECT_THAT(Missing(), Contains(device_status));
    EXPECT_EQ(Shown(OnlineView, device_status), fixed) << "who releases the loop goes by it";
    EXPECT_EQ(Host::ValueOf(frame.GetDeviceStatus(), u"//@fdt:statusFlag"), u"invalid");
}

TEST_F(Measurements, NothingIsKnownOfADeviceThatCannotBeReadOrIsNotConnected) {
    ASSERT_TRUE(frame.Disconnect());
    EXPECT_THAT(Missing(), ElementsAreArray(All));
    ASSERT_TRUE(frame.Connect());
    AfterExchanges(2, [&] { line.Inject(Fault::Busy, HartLine::Always); });
    ReadAll();
    EXPECT_THAT(Missing(), IsSupersetOf({primary_value, secondary_value, analog_value}));
    line.Repair();
    Item(u"IsIdentityCheckNeeded"); // else the DTM takes the silent device for another one
    ReadAll();
    EXPECT_THAT(Missing(), IsEmpty());
}

TEST_F(Measurements, AValueKeepsTheUnitThatItCameIn) {
    ASSERT_EQ(WithUnit(primary_value), "100.000000 mbar");
    Edit(OnlineView, primary_units, u"7");
    EXPECT_EQ(WithUnit(primary_value), "100.000000 mbar");
    EXPECT_EQ(WithUnit(primary_upper_range_limit), "1000.0000 mbar");
    EXPECT_THAT(WithUnit(primary_upper_range_value), EndsWith(" bar"));

    AfterExchanges(
        1, [&] { EXPECT_THAT(WithUnit(primary_value), AnyOf(EndsWith("0 mbar"), EndsWith("1 bar"))); });
    Apply(OnlineView);
    ReadAll();
    EXPECT_EQ(WithUnit(primary_value), "0.100000 bar");
    EXPECT_EQ(WithUnit(primary_upper_range_limit), "1.0000 bar");

    Edit(OnlineView, primary_output_transfer_function, u"240");
    ReadAll();
    EXPECT_EQ(WithUnit(primary_value), "0.100000 bar") << "the chosen mode has no pressure units";
}

TEST_F(Measurements, AnUploadLeavesThemAlone) {
    const std::string before = WithUnit(secondary_value);
    state.secondary.SetUnit(7);
    ASSERT_TRUE(frame.Run(Transfer::Upload));
    EXPECT_EQ(WithUnit(secondary_value), before);
    EXPECT_THAT(Missing(), IsEmpty());
}

class ConfiguredMeasurements : public HostedDtm {
protected:
    /// "none" for one that the configuration lacks.
    std::string Last(ParameterId id, ViewMode view = OfflineView) const {
        const IXMLDOMDocument2 data = Describe(view, id);
        if (Host::ValueOf(data, u"//@available") == u"0")
            return "none";
        return ToUtf8(Host::ValueOf(data, u"//@value") + u' ' + Host::ValueOf(data, u"//@unit"));
    }
};

TEST_F(ConfiguredMeasurements, AreThoseOfTheLastReadingInItsUnit) {
    state.sensor.Expose({.mean = 10000, .swing = 0});
    Start();
    for (const ParameterId id : {primary_value, primary_percent_range, secondary_value, analog_value,
                                 sensor_temp_value, electr_temp_value})
        EXPECT_EQ(Last(id), "none") << id;

    ASSERT_TRUE(frame.Connect() && frame.Run(Transfer::Upload));
    EXPECT_EQ(Last(primary_value), "100.000000 mbar");
    Reload();
    EXPECT_EQ(Last(primary_value), "100.000000 mbar");
    for (const char16_t* unit : {u"7", u"8", u"7"}) {
        Edit(OfflineView, primary_units, unit);
        EXPECT_EQ(Last(primary_value), unit == std::u16string_view(u"8") ? "100.000000 mbar" : "none");
    }
    Apply(OfflineView);
    Reload();
    EXPECT_EQ(Last(primary_value), "none");
    EXPECT_EQ(Last(primary_upper_range_limit), "none");
    EXPECT_NE(Last(secondary_value), "none");

    ASSERT_TRUE(frame.Connect());
    Edit(OfflineView, primary_upper_range_value, u"0.4");
    Apply(OfflineView);
    ASSERT_TRUE(frame.Run(Transfer::Download));
    EXPECT_EQ(Last(primary_value), "0.100000 bar");
    EXPECT_EQ(Last(primary_upper_range_limit), "1.0000 bar");
}

TEST_F(ConfiguredMeasurements, FollowAnOnlineChangeOfTheirUnit) {
    state.sensor.Expose({.mean = 10000, .swing = 0});
    StartUploaded();
    OpenOnlineView();
    Edit(OnlineView, primary_units, u"7");
    Edit(OnlineView, secondary_units, u"12");
    Apply(OnlineView);
    for (const ParameterId id : {primary_value, primary_upper_range_limit, secondary_value})
        EXPECT_EQ(Last(id), Last(id, OnlineView));
}

} // namespace
