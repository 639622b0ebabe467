/*
 * Checks the controls that show something or start an action, and the table of icons that the
 * controls share. Data go in as ControlData through Update, and the result is read from the
 * windows themselves: rectangles, texts and single pixels. The button is the one that sends an
 * event, and its place behind a pending entry matters.
 */
#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/controls/displays/FdtBarControl.h"
#include "ui/framework/controls/displays/FdtButtonControl.h"
#include "ui/framework/controls/displays/FdtCaptionControl.h"
#include "ui/framework/controls/displays/FdtStaticControl.h"
#include "ui/framework/controls/fields/FdtTextControl.h"

namespace {
using DisplayControls = ControlFixture;

TEST_F(DisplayControls, AButtonsActionComesAfterTheEntryAndMayDeleteIt) {
    auto& field = Create<CFdtTextControl>();
    auto& button = Create<CFdtButtonControl>();
    button.SetActionId(18);
    Update(button, u"enabled='0'");
    User::Click(button.Handle());
    EXPECT_EQ(Sent(), Events{});

    // Without the enabled attribute the button can be clicked again; the lock of the update before
    // does not last.
    Update(button, u"label='Reset'");
    controller.onEvent = [&](CUIEventBase& event) {
        if (event.GetEventType() == EventType::Action)
            controls.clear();
        return true;
    };
    User::Replace(field.Handle(), u"4");
    // The click takes the focus from the field, which finishes its entry. That is why the text is
    // sent before the action.
    User::Click(User::FindByText(view.Handle(), u"Reset"));
    EXPECT_EQ(Sent(), (Events{"text 12=4", "action 18 tag 12"}));
}

TEST_F(DisplayControls, TheLineOfACaptionStartsBehindItsText) {
    auto& caption = Create<CFdtCaptionControl>();
    HWND line = User::Children(caption.Handle()).at(0);
    for (const std::u16string text : {u"Sensor limits", u""}) {
        Update(caption, u"label='" + text + u"'");
        // The caption starts at 20, and the line follows the bold text and one space. With an
        // empty label only the space is left, while the right end stays at 420.
        EXPECT_EQ(RectInView(line).left, 20 + GetTextExtent(text + u" ", {.lfWeight = FW_BOLD}).cx);
        EXPECT_EQ(RectInView(line).right, 420);
        EXPECT_EQ(User::PixelAt(line, {50, 9}), GetSysColor(COLOR_BTNSHADOW));
    }
}

TEST_F(DisplayControls, TheBannerRunsFromDarkToLightGreen) {
    HWND banner = Create<CFdtStaticControl>().Handle();
    EXPECT_EQ(User::PixelAt(banner, {0, 0}), RGB(32, 151, 64));
    EXPECT_EQ(User::PixelAt(banner, {399, 19}), RGB(139, 199, 89));
}

TEST_F(DisplayControls, TheBarLightsItsShareOfTheScale) {
    auto& bar = Create<CFdtBarControl>();
    const auto litPercent = [&] {
        int lit = 0;
        int dark = 0;
        // Takes 30 samples, from 6 to 93 in steps of 3. Pixels of other colours count neither as
        // lit nor as dark, and max avoids a division by zero if there are none of both.
        for (LONG y = 6; y < 95; y += 3) {
            const COLORREF color = User::PixelAt(bar.Handle(), {75, y});
            lit += color == RGB(0, 255, 0);
            dark += color == RGB(0, 125, 0);
        }
        return 100 * lit / std::max(lit + dark, 1);
    };
    // The cases build on each other. With the scale from -100 to 300 the value 0 lies at 100 of
    // 400, so 25 percent. The next case has a minimum of 1.5, which is not taken, and the update
    // ends there: scale, value and text stay as they were. Equal limits give 0.
    const struct {
        std::u16string attributes;
        int percent;
        std::u16string text;
        bool outOfRange;
    } cases[] = {
        {u"value='50.354' unit='%'", 50, u"50.35 %", false},   {u"value='100'", 100, u"100 ", false},
        {u"value='1e9'", 100, u"1000000000 ", true},           {u"value='---'", 0, u"--- ", false},
        {u"min='-100' max='300' value='0'", 25, u"0 ", false}, {u"min='1.5' value='300'", 25, u"0 ", false},
        {u"min='5' max='5' value='5'", 0, u"5 ", false},
    };
    for (const auto& [attributes, percent, text, outOfRange] : cases) {
        SCOPED_TRACE(ToUtf8(attributes));
        Update(bar, attributes);
        // One sample of 30 is worth about 3.3 percent, so the tolerance allows for one.
        EXPECT_NEAR(litPercent(), percent, 4);
        EXPECT_EQ(bar.GetText(), text);
        EXPECT_EQ(bar.HasSemanticError(), outOfRange);
    }
}

TEST_F(DisplayControls, SharedIconsLastUntilTheirLastUserHasGone) {
    const HICON icon = CSharedIcons::GetIcon(SharedIcon::Error);
    // The second user, after the fixture itself. The first Release therefore leaves the icons in
    // place, and the next one removes them.
    CSharedIcons::Acquire();
    EXPECT_EQ(CSharedIcons::AddIcon(icon, CSharedIcons::NEXT_NUMBER), 38);
    EXPECT_EQ(CSharedIcons::AddIcon(icon, SharedIcon::Normal), 0);
    EXPECT_EQ(CSharedIcons::AddIconFromFile(u"missing.ico", 40), -1);
    CSharedIcons::Release();
    // The added icon is the handle of the Error icon under a new number, so it still has that
    // resource id.
    EXPECT_EQ(CSharedIcons::GetIcon(38).ResourceId(), SharedIcon::Error);
    CSharedIcons::Release();
    EXPECT_FALSE(CSharedIcons::GetIcon(SharedIcon::Error));
}
} // namespace
