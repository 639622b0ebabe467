/*
 * Drives the wrappers of the common controls by calls and by simulated mouse and keyboard input,
 * and compares what their parent page hears. The fixture opens a page with a single control; a
 * test that must react to messages puts a handler into "then", and the log read with Heard shows
 * how many reports came and in which order. The tree and list tests hold to one rule: a report
 * stands for a real change, so repeating a state stays silent.
 */
#include "platform/windows/controls/ListView.h"
#include "platform/windows/controls/Splitter.h"
#include "platform/windows/controls/StatusBar.h"
#include "platform/windows/controls/TabControl.h"
#include "platform/windows/controls/ToolBar.h"
#include "platform/windows/controls/TreeView.h"
#include "tests/platform/windows/Page.h"

namespace {

constexpr int Id = 1;

class Views : public PageTest {
protected:
    // The size is in dialog units: the width of 270 becomes 405 pixels, on which the splitter test
    // relies.
    HWND Make(WindowClass kind, DWORD style = 0) {
        const DialogItem items[] = {Item::Control(Id, kind, {0, 0, 270, 100}, style)};
        Open(items);
        return Item(Id);
    }
};

TEST_F(Views, ATreeReportsNewSelectionsAndNothingElse) {
    const CTreeViewCtrl tree(Make(WindowClass::TreeView, TVS_HASBUTTONS | TVS_LINESATROOT));
    const HTREEITEM parent = tree.InsertItem(u"Parent", 0, TVI_ROOT);
    const HTREEITEM child = tree.InsertItem(u"Child", 0, parent);
    const HTREEITEM last = tree.InsertItem(u"Last", 0, TVI_ROOT);
    std::vector<HTREEITEM> reported;
    then = [&](UINT message, WPARAM, LPARAM lParam) {
        if (message == WM_NOTIFY && ParameterAs<NMHDR>(lParam).code == TVN_SELCHANGED)
            reported.push_back(ParameterAs<NMTREEVIEW>(lParam).itemNew);
        return false;
    };
    SetFocus(tree.Handle());
    tree.SelectItem(child);
    // The item is selected already, so neither this call nor the click after it is reported.
    tree.SelectItem(child);
    User::ClickTreeItem(tree.Handle(), child);
    tree.Collapse(parent);
    // This point lies below the rows, so the right click keeps the selection. The next right click
    // hits a row and selects it, which gives the second entry.
    User::RightClick(tree.Handle(), POINT{100, 140});
    EXPECT_EQ(tree.GetSelectedItem(), child);
    User::RightClick(tree.Handle(), tree.GetItemRect(last).Offset(5, 5).TopLeft());
    // Deleting the selected item leaves no selection and is not reported, nor is DeleteAllItems
    // below.
    tree.DeleteItem(last);
    EXPECT_EQ(tree.GetSelectedItem(), nullptr);
    User::ClickTreeItem(tree.Handle(), parent);
    tree.Expand(parent);
    User::Press(VK_DOWN);
    tree.DeleteAllItems();
    EXPECT_EQ(reported, (std::vector{child, last, parent, child}));
    EXPECT_FALSE(tree.SelectItem(child));
}

TEST_F(Views, ATreeMayBeRebuiltInsideTheClickOnIt) {
    const CTreeViewCtrl tree(Make(WindowClass::TreeView));
    const HTREEITEM old = tree.InsertItem(u"Old", 0, TVI_ROOT);
    then = [&](UINT message, WPARAM, LPARAM) {
        // The condition ends the recursion: selecting the new item notifies again, but by then the
        // old one is no longer selected. The first new row lies where the mouse is, and the rest
        // of the click must not select it.
        if (message == WM_NOTIFY && tree.GetSelectedItem() == old) {
            tree.DeleteAllItems();
            tree.InsertItem(u"Under the mouse", 0, TVI_ROOT);
            tree.SelectItem(tree.InsertItem(u"New", 0, TVI_ROOT));
        }
        return false;
    };
    User::ClickTreeItem(tree.Handle(), old);
    EXPECT_EQ(tree.GetItemText(tree.GetSelectedItem()), u"New");
    EXPECT_EQ(Heard().size(), 2U);
}

TEST_F(Views, AListReportsRealChangesOfItsBoxes) {
    const CListViewCtrl list(Make(WindowClass::ListView, LVS_LIST));
    std::vector<std::pair<int, UINT>> reported;
    then = [&](UINT message, WPARAM, LPARAM lParam) {
        if (message == WM_NOTIFY)
            reported.emplace_back(ParameterAs<NMLISTVIEW>(lParam).iItem,
                                  ParameterAs<NMLISTVIEW>(lParam).uNewState);
        return false;
    };
    list.SetExtendedListViewStyle(LVS_EX_CHECKBOXES);
    // An index past the end appends, so 7 gives 0 in an empty list. The next item goes in front
    // and moves Temperature to 1.
    EXPECT_EQ(list.InsertItem(7, u"Temperature"), 0);
    EXPECT_EQ(list.InsertItem(0, u"Pressure"), 0);
    list.SetCheckState(0, false);
    list.SetCheckState(1, true);
    // An offset of 10 hits the box and toggles it. The next click, at 50, hits the text and only
    // moves the focus, so that the space key toggles item 0.
    User::Click(list.Handle(), list.GetItemRect(1).Offset(10, 10).TopLeft());
    User::Click(list.Handle(), list.GetItemRect(0).Offset(50, 10).TopLeft());
    EXPECT_FALSE(list.GetCheckState(0));
    User::Press(VK_SPACE);
    EXPECT_EQ(reported, (decltype(reported){{1, LVIS_CHECKED}, {1, LVIS_UNCHECKED}, {0, LVIS_CHECKED}}));
}

TEST_F(Views, AToolBarButtonMayReplaceItselfAndHasATipWhenDisabled) {
    const CToolBarCtrl bar(Make(WindowClass::ToolBar));
    bar.AddButton({.command = 10, .kind = ToolBarButton::Kind::Check});
    then = [&](UINT message, WPARAM, LPARAM lParam) {
        if (message == WM_NOTIFY)
            ParameterAs<NMTTDISPINFO>(lParam).text = u"Tip";
        if (message == WM_COMMAND) {
            // The button has toggled before its command arrives. A disabled one replaces it during
            // its own click, so the second click below is not heard.
            EXPECT_TRUE(bar.GetButton(10)->checked);
            bar.DeleteButton(10);
            bar.AddButton({.command = 10, .enabled = false});
        }
        return false;
    };
    User::ClickToolBarButton(bar.Handle(), 10);
    User::ClickToolBarButton(bar.Handle(), 10);
    EXPECT_EQ(User::ToolTipAt(bar.Handle(), bar.GetButtonRect(10).Offset(5, 5).TopLeft()), u"Tip");
    EXPECT_EQ(Heard(), (Lines{"10 clicked", "10 -530"}));
}

TEST_F(Views, EachPartOfAStatusBarHasItsTip) {
    const CStatusBarCtrl bar(Make(WindowClass::StatusBar));
    // These are right edges, with -1 for the rest of the bar. Part 1 spans 100 to 130 and holds x
    // = 110, while 200 falls into part 2, which has no tip. There is no part 3, so a tip for it is
    // ignored.
    bar.SetParts(std::array{100, 130, -1});
    bar.SetTipText(1, u"Second");
    bar.SetTipText(3, u"None such");
    EXPECT_EQ(User::ToolTipAt(bar.Handle(), POINT{110, 10}), u"Second");
    EXPECT_EQ(User::ToolTipAt(bar.Handle(), POINT{200, 10}), u"");
}

TEST_F(Views, ASplitterKeepsItsProportionAndFollowsADrag) {
    const CSplitterWindow splitter(Make(WindowClass::Splitter)); // 405 pixels wide
    const HWND left = CreateWindowEx(splitter.Handle(), {.windowClass = WindowClass::Button, .id = 7});
    const HWND right = CreateWindowEx(splitter.Handle(), {});
    splitter.SetSplitterPane(SPLIT_PANE_LEFT, left);
    splitter.SetSplitterPane(SPLIT_PANE_RIGHT, right);
    EXPECT_FALSE(splitter.SetSplitterPane(2, right));
    splitter.SetSplitterPos(100);
    // The bar is 5 pixels wide, so 102 is on it, and a double click must not move it. The left
    // pane has 100 of 400 free pixels, a quarter, and a quarter of the 200 left after resizing is
    // 50.
    User::DoubleClick(splitter.Handle(), POINT{102, 20});
    MoveWindow(splitter.Handle(), {0, 0, 205, 100});
    EXPECT_EQ(GetClientRect(left).right, 50);
    // Dragging by 70 moves the bar from 50 to 120, and 205 - 5 - 120 leaves 80.
    User::Drag(splitter.Handle(), {52, 20}, {122, 30});
    EXPECT_EQ(GetClientRect(right).right, 80);
    // The button's parent is the splitter, so the page hears this click because the splitter
    // passes it on.
    User::Click(left);
    EXPECT_EQ(Heard(), Lines{"7 clicked"});

    splitter.SetSinglePaneMode(SPLIT_PANE_RIGHT);
    EXPECT_FALSE(IsWindowVisible(left));
    EXPECT_EQ(GetClientRect(right).right, 205);
    splitter.SetSinglePaneMode(SPLIT_PANE_NONE);
    EXPECT_EQ(GetClientRect(left).right, 120);
}

TEST_F(Views, ATabControlLiesBelowItsPages) {
    const CTabCtrl tabs(Make(WindowClass::TabControl));
    tabs.AddItem(u"One");
    tabs.AddItem(u"Two");
    const HWND shown = CreateWindowEx(page.Handle(), {.rect = {3, 30, 300, 150}});
    // This puts the window behind the tab control, and still it must be the one found under the
    // mouse.
    PlaceWindowAfter(shown, tabs.Handle());
    EXPECT_EQ(User::WindowAt(shown), shown);
    User::Click(tabs.Handle(), tabs.GetItemRect(1).Offset(8, 8).TopLeft());
    EXPECT_EQ(tabs.GetCurSel(), 1);
    // A selection made by a call is not reported; the single entry comes from the click.
    tabs.SetCurSel(0);
    EXPECT_EQ(Heard(), Lines{"1 -551"});
}

} // namespace
