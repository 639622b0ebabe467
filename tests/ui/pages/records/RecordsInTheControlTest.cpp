// The log, the report and the note in the loaded controls.
#include "platform/windows/controls/ListView.h"
#include "tests/support/ui/OpenedControl.h"

using namespace testing;

namespace {

enum ItemId { Report = 201, Note = 294, LogList = 303 };

using RecordsInTheControl = OpenedControl;

TEST_F(RecordsInTheControl, EachVisitShowsTheLogAndTheReportAsTheyAreNow) {
    StartUploaded();
    offline.Open();
    offline.GoTo(u"Reference");
    offline.SavePicture("offline-reference");

    offline.GoTo(u"Scratch Pad");
    offline.Enter(Note, u"Seal changed");
    offline.SavePicture("offline-scratch-pad");
    offline.Click(u"Apply");
    offline.GoTo(u"Configuration Report");
    offline.SavePicture("offline-report");
    EXPECT_THAT(ToUtf8(GetWindowText(User::Children(offline.Item(Report)).at(0))), HasSubstr("Seal changed"));
    EXPECT_TRUE(offline.Shows(u"Print"));
    EXPECT_EQ(GetClientRect(offline.Item(Report)), GetClientRect(offline.Page()));

    offline.GoTo(u"Activity Log");
    SetItem(u"AuditMethod", u"12/31/2024|~%~|23:59:01|~%~|Calibration|~%~|Zero Trim");
    offline.GoTo(u"General");
    offline.GoTo(u"Activity Log");
    offline.SavePicture("offline-activity-log");
    EXPECT_EQ(CListViewCtrl(offline.Item(LogList)).GetItemCount(), std::ssize(LogEntries()));
}

TEST_F(RecordsInTheControl, AReportThatIsExportedDuringAnUploadHoldsTheConfigurationFromBeforeIt) {
    const auto report = [this] { return ToUtf8(GetWindowText(User::Children(offline.Item(Report)).at(0))); };
    StartUploaded();
    offline.Open();
    offline.GoTo(u"Configuration Report");
    state.damping = 8;
    AfterExchanges(12, [&] {
        User::Click(offline.Button(u"Export"));
        EXPECT_THAT(report(), HasSubstr("\nDamping\n0.50 s"));
    });
    EXPECT_TRUE(frame.Run(Transfer::Upload));
    offline.Wait();
    EXPECT_THAT(report(), HasSubstr("\nDamping\n8.00 s"));
}

TEST_F(RecordsInTheControl, TheOnlineReportHasTheMeasurementsAndTheWriteProtectionOfTheMomentOrNone) {
    const auto row = [this](std::string_view label) {
        const std::string text = ToUtf8(GetWindowText(User::Children(online.Item(Report)).at(0)));
        const size_t value = text.find('\n', text.find('\n' + std::string(label) + '\n') + 1) + 1;
        return text.substr(value, text.find('\n', value) - value);
    };
    const std::string notAvailable = "Value is not available!";
    StartOnline();
    online.Open();
    state.sensor.Expose({.mean = 45000, .swing = 0});
    online.Wait(60000);
    state.sensor.Expose({.mean = 23700, .swing = 0});
    online.GoTo(u"General");
    online.Wait(600000);
    state.writeProtected = true; // by the switch at the transmitter
    online.GoTo(u"Configuration Report");
    online.Wait(1000);
    online.SavePicture("online-report");
    EXPECT_EQ(row("PV"), "237.000000 mbar");
    EXPECT_EQ(row("PV as % of Span"), "59.25 %");
    EXPECT_EQ(row("AO/PV Analog Output"), "13.48 mA");
    EXPECT_EQ(row("Write Protect Mode"), "Yes ");

    for (const auto fault : {Simulation::Fault::NoReply, Simulation::Fault::Busy}) {
        line.Inject(fault, Simulation::HartLine::Always);
        online.GoTo(u"General");
        online.GoTo(u"Configuration Report");
        online.Wait(20000);
        EXPECT_EQ(row("PV"), notAvailable);
        EXPECT_EQ(row("AO/PV Analog Output"), notAvailable);
        EXPECT_EQ(row("Write Protect Mode"), notAvailable);
        EXPECT_EQ(row("AO/PV URV"), "400.0000 mbar");
        line.Repair();
    }
}

TEST_F(RecordsInTheControl, AnOnlineReportWithoutAReadingShowsNoDefaults) {
    StartOnline();
    AfterExchanges(3, [this] { line.Inject(Simulation::Fault::NoReply, Simulation::HartLine::Always); });
    online.Open();
    online.Wait(20000);
    online.GoTo(u"Configuration Report");
    const std::string text = ToUtf8(GetWindowText(User::Children(online.Item(Report)).at(0)));
    EXPECT_THAT(text, AllOf(HasSubstr("AO/PV URV\nValue is not available!"), Not(HasSubstr("psi"))));
    line.Repair();
}

} // namespace
