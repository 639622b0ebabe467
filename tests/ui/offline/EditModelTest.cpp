// The offline control as a whole: its tree, its buttons and its edit session.
#include "tests/support/ui/OpenedControl.h"

namespace {

using testing::ElementsAre;

struct OfflineControl : OpenedControl {};

TEST_F(OfflineControl, TheTreeLeadsToEveryPage) {
    StartUploaded();
    offline.Open();
    for (const std::u16string& label : offline.PageLabels()) {
        offline.GoTo(label);
        offline.SavePicture("offline " + ToUtf8(label));
    }
    offline.GoTo(u"General");
    EXPECT_THAT(offline.Buttons(), ElementsAre(u"OK", u"Cancel", u"Apply"));
    offline.Click(u"OK");
    EXPECT_FALSE(offline.IsOpen());
}

} // namespace
