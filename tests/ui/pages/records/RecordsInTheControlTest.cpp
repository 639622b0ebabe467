// The log, the report and the note together, in the loaded offline control.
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

} // namespace
