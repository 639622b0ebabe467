// The overview in the real controls.
#include "platform/windows/controls/Edit.h"
#include "platform/windows/controls/Static.h"
#include "tests/ui/pages/PageInBothControls.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/pages/overview/DeviceOverViewPageDialog.h"

namespace {

using namespace OverviewDialog;

class Overview : public PageInBothControls {
protected:
    /// How much of the gauge's height is painted in the accent colour, in percent.
    int FillOf(int gauge) const {
        constexpr LONG BarMiddle = 21, Margin = 8;
        const LONG height = GetClientRect(ui.Item(gauge)).Height() - 2 * Margin;
        int filled = 0;
        for (LONG percent = 5; percent < 100; percent += 10)
            if (User::PixelAt(ui.Item(gauge), {BarMiddle, Margin + height * percent / 100}) ==
                GetSysColor(COLOR_ACTIVECAPTION))
                filled += 10;
        return filled;
    }
};
RUN_IN_BOTH_CONTROLS(Overview);

using OnlineOverview = Overview;
INSTANTIATE_TEST_SUITE_P(, OnlineOverview, testing::Values(OnlineView));

TEST_P(OnlineOverview, TheGaugesFollowThePressure) {
    state.sensor.Expose({.mean = 12000, .swing = 0});
    Open(u"Device Overview");
    ui.Wait(6000);
    EXPECT_EQ(Text(PrimaryValue.value) + Text(PrimaryValue.unit), "120.0000mbar");
    EXPECT_EQ(Text(PercentText), "30.00%");
    EXPECT_EQ(FillOf(RangeGauge), 30);

    state.sensor.Expose({.mean = 32000, .swing = 0});
    ui.Wait(16000);
    EXPECT_EQ(Text(PercentText), "80.00%");
    EXPECT_EQ(FillOf(RangeGauge), 80);
    EXPECT_EQ(FillOf(PercentGauge), 80);

    state.sensor.Expose({.mean = 48000, .swing = 0});
    ui.Wait(16000);
    EXPECT_EQ(Text(PercentText), "120.00%");
    EXPECT_EQ(FillOf(RangeGauge), 0) << "beyond the scale the bar has another colour";
    SavePicture("overview-beyond");
}

TEST_P(OnlineOverview, AMeasurementThatIsNotKnownHasNoPointer) {
    state.sensor.Expose({.mean = 12000, .swing = 0});
    Open(u"Device Overview");
    ui.Wait(6000);
    ASSERT_EQ(FillOf(RangeGauge), 30);
    for (const auto fault : {Simulation::Fault::NoReply, Simulation::Fault::Busy}) {
        line.Inject(fault, Simulation::HartLine::Always);
        ui.Wait(12000);
        SavePicture("overview-unknown" + std::to_string(static_cast<int>(fault)));
        EXPECT_EQ(Text(PrimaryValue.value) + Text(PercentText), "-/--/-");
        EXPECT_EQ(FillOf(RangeGauge) + FillOf(PercentGauge), 0);
        EXPECT_EQ(CStatic(ui.Item(LoopCurrent.icon)).GetImage().ResourceId(), SharedIcon::NotAvailable);
        line.Repair();
        ui.Wait(6000);
        EXPECT_EQ(Text(PrimaryValue.value) + Text(PercentText), "120.000030.00%");
        EXPECT_EQ(FillOf(RangeGauge), 30);
    }
}

TEST_P(OnlineOverview, AUnitOrRangeThatIsNotAppliedChangesNoMeasurement) {
    state.sensor.Expose({.mean = 12000, .swing = 0});
    Open(u"Device Overview");
    ui.Wait(6000);
    Edit(OnlineView, Transmitter::primary_units, u"7");
    ui.Wait(6000);
    EXPECT_EQ(Text(PrimaryValue.value) + Text(PrimaryValue.unit), "120.0000mbar");
    EXPECT_EQ(Text(UpperRangeValue.unit), "bar");
    EXPECT_EQ(Text(PercentText), "-/-") << "the scale is in the other unit";
    ui.Click(u"Apply");
    ui.Wait(30000);
    EXPECT_EQ(Text(PrimaryValue.value) + Text(PrimaryValue.unit), "0.120000bar");
    EXPECT_EQ(Text(PercentText), "30.00%");

    ui.Enter(UpperRangeValue.value, u"0.2");
    ui.Wait(6000);
    EXPECT_EQ(Text(PercentText), "-/-") << "the loop still has the other range";
    ui.Click(u"Apply");
    ui.Wait(30000);
    EXPECT_EQ(Text(PercentText), "60.00%");
}

using OfflineOverview = Overview;
INSTANTIATE_TEST_SUITE_P(, OfflineOverview, testing::Values(OfflineView));

TEST_P(OfflineOverview, ShowsNoPercentageOfAnotherReading) {
    const auto expose = [this](double pressure) {
        state.sensor.Expose({.mean = pressure, .swing = 0});
        ui.Wait(60000);
    };
    const auto shown = [this] { return Text(PrimaryValue.value) + ' ' + Text(PercentText); };
    state.sensor.Expose({.mean = 12000, .swing = 0});
    Open(u"Device Overview");
    EXPECT_EQ(shown(), "120.0000 30.00%");
    expose(20000);
    Edit(OfflineView, Transmitter::primary_upper_range_value, u"800");
    ASSERT_TRUE(frame.Run(Transfer::Download));
    ui.Wait(1000);
    EXPECT_EQ(shown(), "200.0000 25.00%");
    state.settings.missingCommands = {2}; // which tells it
    ASSERT_TRUE(frame.Run(Transfer::Upload));
    ui.Wait(1000);
    EXPECT_EQ(shown(), "200.0000 -/-");

    state.settings.missingCommands = {};
    expose(30000);
    EXPECT_TRUE(ui.Close());
    online.Open();
    online.GoTo(u"Device Overview");
    online.Enter(UpperRangeValue.value, u"600");
    online.Click(u"Apply");
    online.Wait(60000);
    EXPECT_TRUE(online.Close());
    ui.Open();
    EXPECT_EQ(shown(), "300.0000 -/-");
    EXPECT_EQ(Text(UpperRangeValue.value), "600.0000");
}

TEST_P(OfflineOverview, TheMeasurementIsCalledTheLastReadOne) {
    state.sensor.Expose({.mean = 12000, .swing = 0});
    Open(u"Device Overview");
    SavePicture("overview-last-read");
    EXPECT_EQ(Text(PrimaryValue.value) + Text(PrimaryValue.unit) + Text(PercentText), "120.0000mbar30.00%");
    for (const int item : {int{ValueGroup}, int{PercentGroup}, LoopCurrent.label})
        EXPECT_THAT(Text(item), testing::StartsWith("Last Read"));

    Edit(OfflineView, Transmitter::primary_upper_range_value, u"240");
    ui.GoTo(u"Measurement Units");
    ui.GoTo(u"Device Overview");
    SavePicture("overview-other-span");
    EXPECT_EQ(Text(PrimaryValue.value) + Text(PercentText) + Text(LoopCurrent.value), "120.0000-/--/-");
}

TEST_P(Overview, ADateIsTypedAsItIsShownOrYearFirst) {
    Open(u"Device Overview");
    EXPECT_EQ(Text(Date.value), "05/12/2024");
    EXPECT_EQ(CEdit(ui.Item(Date.value)).IsReadOnly(), IsOnline());
    if (IsOnline())
        return;

    for (const auto* const refused : {u"02/30/2021", u"2021-02-30", u"5/17/06"}) {
        ui.Enter(Date.value, refused);
        EXPECT_THAT(ToUtf8(User::ToolTipAt(ui.Item(Date.icon))), testing::HasSubstr("year-month-day"));
        EXPECT_EQ(Text(Date.value), "05/12/2024");
    }
    SavePicture("overview-refused");
    ui.Enter(Date.value, u"2007-05-17");
    EXPECT_EQ(Text(Date.value), "05/17/2007");
    ui.Enter(Date.value, u"5/17/2006");
    EXPECT_EQ(Text(Date.value), "05/17/2006");
    WriteToDevice();
    EXPECT_THAT(state.date, testing::ElementsAre(17, 5, 106));
}

TEST_P(Overview, ADateHasTheCountrysOrderOnAllPages) {
    desktop.SetCountry("en_GB");
    Open(u"Device Overview");
    EXPECT_EQ(Text(Date.value), "12/05/2024");
    if (!IsOnline()) {
        ui.Enter(Date.value, u"12/31/2024");
        EXPECT_THAT(ToUtf8(User::ToolTipAt(ui.Item(Date.icon))), testing::HasSubstr("year-month-day"));
        EXPECT_EQ(Text(Date.value), "12/05/2024");
        ui.Enter(Date.value, u"5.6.2024");
        WriteToDevice();
        EXPECT_THAT(state.date, testing::ElementsAre(5, 6, 124));
    }
    SavePicture("overview-british");
    const std::u16string date = ui.Text(Date.value);
    ui.GoTo(u"Device Information");
    EXPECT_TRUE(ui.Shows(date));
}

TEST_P(Overview, Revision3ShowsItsFirmwareText) {
    Open(u"Device Overview");
    EXPECT_EQ(User::WindowAt(ui.Item(Firmware.value)), ui.Item(Firmware.value));
    EXPECT_EQ(Text(Firmware.value), Shown(GetParam(), Transmitter::firmware_version_string));
}

TEST_P(Overview, OlderRevisionsShowHardwareAndSoftwareRevisionAsOneNumber) {
    state = Simulation::TransmitterState({.revision = 2});
    Open(u"Device Overview");
    EXPECT_EQ(User::WindowAt(ui.Item(Firmware.value)), ui.Item(SoftwareVersion));
    EXPECT_EQ(Text(SoftwareVersion), "2.070");
}

} // namespace
