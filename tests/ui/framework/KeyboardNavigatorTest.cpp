/*
 * Drives the keyboard navigator with real key presses and looks at where the focus lands and which
 * buttons were clicked. Each Control builds its windows in the test desktop, registers them as
 * areas with a navigator of its own and collects the clicks that its action area receives. Tests
 * set the focus first, because keys go to the focused window. They then change visibility, enabled
 * state or registration between presses.
 */
#include "ui/framework/KeyboardNavigator.h"

#include "platform/windows/WindowHandler.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;

/// A tree, a view with two fields and an action area with two buttons. The windows are made in another order
/// than that of the areas, so that the toolkit's own tab order does not pass for the navigator's.
struct Control : CWindowHandler {
    // The action area is created through the handler itself, so the WM_COMMAND messages of its two
    // buttons arrive in ProcessWindowMessage. Top shifts the whole control down, so that a second
    // one fits below the first.
    Control(HWND parent, LONG top) {
        actions = Create(parent, {.exStyle = WS_EX_CONTROLPARENT, .rect = MakeRect(0, top + 200, 400, 40)});
        ok = AddItem(actions, WindowClass::Button, 0);
        cancel = AddItem(actions, WindowClass::Button, 100);
        view = CreateWindowEx(parent, {.exStyle = WS_EX_CONTROLPARENT, .rect = MakeRect(100, top, 300, 200)});
        firstField = AddItem(view, WindowClass::Edit, 0);
        lastField = AddItem(view, WindowClass::Edit, 100);
        tree = CreateWindowEx(parent,
                              {.windowClass = WindowClass::TreeView, .rect = MakeRect(0, top, 100, 200)});
        // The areas are registered in an order that is not the tab order either: Tab is expected
        // to go from the tree to the view and then to the actions.
        navigator->RegisterArea(KeyboardArea::Actions, actions);
        navigator->RegisterArea(KeyboardArea::Navigation, tree);
        navigator->RegisterArea(KeyboardArea::ActiveView, view);
    }

    static HWND AddItem(HWND area, WindowClass kind, LONG x) {
        return CreateWindowEx(area, {.windowClass = kind,
                                     .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                                     .rect = MakeRect(x, 0, 90, 24)});
    }

    bool ProcessWindowMessage(UINT message, WPARAM, LPARAM lParam, LRESULT&) override {
        // The click is noted before onClick runs, so it is on record even if the callback destroys
        // the navigator.
        if (message == WM_COMMAND) {
            clicked.push_back(WindowOf(lParam));
            onClick();
        }
        return false;
    }

    // Held by pointer so that a test can destroy it while it is still handling a key.
    std::unique_ptr<CKeyboardNavigator> navigator = std::make_unique<CKeyboardNavigator>();
    HWND actions, ok, cancel, view, firstField, lastField, tree;
    std::vector<HWND> clicked;
    std::function<void()> onClick = [] {};
};

struct KeyboardNavigator : testing::Test {
    TestDesktop desktop;
    Control control{desktop.Window(), 0};

    // Returns the focus after each press, without the starting window. A full round of the five
    // stops therefore ends with the window it began from.
    static std::vector<HWND> Tab(HWND from, int times, User::Modifier modifier = User::Modifier::None) {
        SetFocus(from);
        std::vector<HWND> visited;
        while (times-- > 0) {
            User::Press(VK_TAB, modifier);
            visited.push_back(GetFocus());
        }
        return visited;
    }
};

TEST_F(KeyboardNavigator, TabGoesRoundTheAreasOfItsOwnControl) {
    // The first control ends at 240, so this one at 300 does not overlap it. Both share a parent
    // window, yet Tab must not cross from one to the other.
    const Control other(desktop.Window(), 300);
    EXPECT_THAT(Tab(control.tree, 5),
                ElementsAre(control.firstField, control.lastField, control.ok, control.cancel, control.tree));
    EXPECT_THAT(Tab(other.tree, 5, User::Modifier::Shift),
                ElementsAre(other.cancel, other.ok, other.lastField, other.firstField, other.tree));
}

TEST_F(KeyboardNavigator, TabPassesOverAreasThatAreHiddenDisabledOrGone) {
    // Cancel is the last stop, so Tab wraps round. With the tree hidden it reaches the first
    // field; with the view disabled as well, only the action area is left and it returns to OK.
    ShowWindow(control.tree, SW_HIDE);
    EXPECT_THAT(Tab(control.cancel, 1), ElementsAre(control.firstField));
    EnableWindow(control.view, false);
    EXPECT_THAT(Tab(control.cancel, 1), ElementsAre(control.ok));

    ShowWindow(control.tree, SW_SHOW);
    EnableWindow(control.view, true);
    // The view is visible and enabled again here, so it is the missing registration alone that
    // makes Tab skip it.
    control.navigator->UnregisterArea(KeyboardArea::ActiveView);
    EXPECT_THAT(Tab(control.tree, 1), ElementsAre(control.ok));

    // Values outside the known areas are refused on both sides of the range.
    EXPECT_FALSE(control.navigator->RegisterArea(KeyboardArea{5}, control.view));
    EXPECT_FALSE(control.navigator->RegisterArea(KeyboardArea{-1}, control.view));
}

TEST_F(KeyboardNavigator, FromALastButtonThatItsClickHasDisabledTabLeadsToTheNextArea) {
    SetFocus(control.cancel);
    // The disabled button keeps the focus. OK is still enabled, but Tab does not go back to it:
    // the focus stays put until another area can take it, here the tree.
    for (const HWND locked : {control.cancel, control.view, control.tree})
        EnableWindow(locked, false);
    User::Press(VK_TAB);
    EXPECT_EQ(GetFocus(), control.cancel);
    EnableWindow(control.tree, true);
    User::Press(VK_TAB);
    EXPECT_EQ(GetFocus(), control.tree);
}

TEST_F(KeyboardNavigator, EnterClicksAnActionButtonOnce) {
    SetFocus(control.ok);
    User::Press(VK_RETURN);
    SetFocus(control.cancel);
    // The repeated key-downs of a held Enter must not click again, and Enter in an edit field
    // clicks nothing. So three key actions give two clicks.
    User::Hold(VK_RETURN, 3);
    SetFocus(control.firstField);
    User::Press(VK_RETURN);
    EXPECT_THAT(control.clicked, ElementsAre(control.ok, control.cancel));
}

TEST_F(KeyboardNavigator, TheClickMayCloseTheControl) {
    // The navigator dies inside the click that it caused, so it must not touch its own members
    // after that. The second Enter finds no navigator and clicks nothing.
    control.onClick = [&] { control.navigator.reset(); };
    SetFocus(control.ok);
    User::Press(VK_RETURN);
    User::Press(VK_RETURN);
    EXPECT_THAT(control.clicked, ElementsAre(control.ok));
}
} // namespace
