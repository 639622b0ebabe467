// Both controls with each transmitter that a plant may have.
#include "platform/windows/controls/TreeView.h"
#include "tests/support/PlantTransmitters.h"
#include "tests/ui/online/pages/WizardFixture.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/online/pages/calibration/SensorTrimPageDialog.h"
#include "ui/pages/configuration/DeviceInfoPageDialog.h"
#include "ui/pages/configuration/GeneralPageDialog.h"

namespace {

class PlantControls : public WizardFixture, public testing::WithParamInterface<PlantTransmitter> {
protected:
    /// What the transmitter itself has told is no error.
    static void ExpectNoErrors(const ControlDriver& control) {
        const CTreeViewCtrl tree(control.Find(WindowClass::TreeView));
        for (const std::u16string& page : control.PageLabels()) {
            control.GoTo(page);
            EXPECT_NE(tree.GetItemIcon(control.TreeItem(page)).ResourceId(), SharedIcon::Error)
                << ToUtf8(page);
        }
    }
};

TEST_P(PlantControls, ShowNoFalseErrorAndDoTheirWork) {
    device = GetParam().device;
    ApplyPressure(1000);
    StartUploaded();
    offline.Open();
    ExpectNoErrors(offline);
    offline.GoTo(u"Device Information");
    const bool isLabelKnown = state.settings.privateLabel != 99;
    EXPECT_TRUE(isLabelKnown || offline.Text(DeviceInfoDialog::Distributor.value) == u"99");
    const std::u16string date = offline.Text(DeviceInfoDialog::Date.value);
    const bool hasDate = state.date[1] >= 1 && state.date[1] <= 12;
    EXPECT_EQ(date.find_first_not_of(u' ') != date.npos, hasDate) << ToUtf8(date);
    offline.GoTo(u"General");
    offline.Enter(GeneralDialog::Tag.value, u"PT-7");
    EXPECT_TRUE(offline.IsEnabled(u"Apply"));
    offline.Click(u"Apply");
    EXPECT_TRUE(offline.Close());

    online.Open();
    online.Wait(2 * ReadInterval);
    ExpectNoErrors(online);
    if (!state.primary.IsFlow()) {
        constexpr uint8_t kilopascal = 12;
        state.primary.SetUnit(kilopascal); // by a hand-held
        online.GoTo(u"Lower Sensor Trim");
        online.Wait(2 * ReadInterval);
        for (const bool hasEntry : {false, false, true}) {
            if (hasEntry)
                online.Enter(SensorTrimDialog::TrimPoint.value, u"1.2");
            ASSERT_THAT(online.Buttons(), testing::Contains(u"Next")) << PageText();
            Press(u"Next");
        }
        EXPECT_NEAR(state.sensor.Pressure(), 1200, 0.1);
        Press(u"OK");
    }
    EXPECT_TRUE(online.Close());
    EXPECT_THAT(dialogs, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Plant, PlantControls, testing::ValuesIn(MakePlantTransmitters(10)));

} // namespace
