#include "tests/support/ui/ShownControl.h"

#include "platform/text/Utf.h"
#include "platform/windows/controls/ComboBox.h"
#include "platform/windows/controls/Splitter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>

namespace {

[[noreturn]] void ThrowMissing(const std::string& what) {
    throw std::runtime_error("The control has no " + what);
}

HWND FindDescendant(HWND parent, WindowClass kind) {
    if (const auto children = User::Children(parent, kind); !children.empty())
        return children.front();
    for (const HWND child : User::Children(parent))
        if (const HWND found = FindDescendant(child, kind))
            return found;
    return nullptr;
}

/// From top to bottom.
void CollectItems(const CTreeViewCtrl& tree, HTREEITEM first, std::vector<HTREEITEM>& items) {
    for (HTREEITEM item = first; item; item = tree.GetNextSiblingItem(item)) {
        items.push_back(item);
        if (const HTREEITEM child = tree.GetChildItem(item))
            CollectItems(tree, child, items);
    }
}

std::vector<HTREEITEM> AllItems(const CTreeViewCtrl& tree) {
    std::vector<HTREEITEM> items;
    CollectItems(tree, tree.GetRootItem(), items);
    return items;
}

void ExpectNoKey(std::u16string_view text) {
    EXPECT_EQ(text.find(u"##"), text.npos) << "A text key shows: " << ToUtf8(text);
}

} // namespace

ShownControl::ShownControl(std::function<HWND()> window, std::function<void(DWORD)> turnClock)
    : m_window(std::move(window))
    , m_turnClock(std::move(turnClock)) {}

void ShownControl::Wait(DWORD milliseconds) const {
    m_turnClock(milliseconds);
    User::Settle();
    if (!IsOpen())
        return;
    std::ranges::for_each(User::VisibleTexts(Window()), ExpectNoKey);
    const CTreeViewCtrl tree(Find(WindowClass::TreeView));
    for (const HTREEITEM item : AllItems(tree))
        ExpectNoKey(tree.GetItemText(item));
}

HWND ShownControl::Window() const {
    if (!IsOpen())
        ThrowMissing("window: it is closed");
    return m_window();
}

HWND ShownControl::Find(WindowClass kind) const { return FindDescendant(Window(), kind); }

HWND ShownControl::Page() const {
    return CSplitterWindow(Find(WindowClass::Splitter)).GetSplitterPane(SPLIT_PANE_RIGHT);
}

HWND ShownControl::Item(int id) const {
    if (const HWND item = GetDlgItem(Page(), id))
        return item;
    ThrowMissing("item " + std::to_string(id) + " on its active page");
}

std::vector<HWND> ShownControl::ActionButtons() const {
    // Of the areas only that of the actions has buttons of its own.
    for (const HWND area : User::Children(Window()))
        if (auto buttons = User::Children(area, WindowClass::Button); !buttons.empty())
            return buttons;
    return {};
}

std::vector<std::u16string> ShownControl::Buttons() const {
    std::vector<std::u16string> labels;
    std::ranges::transform(ActionButtons(), std::back_inserter(labels), GetWindowText);
    return labels;
}

HWND ShownControl::Button(std::u16string_view label) const {
    for (const HWND button : ActionButtons())
        if (GetWindowText(button) == label)
            return button;
    if (const HWND button = User::FindByText(Page(), label))
        return button;
    ThrowMissing("button " + ToUtf8(label));
}

std::vector<std::u16string> ShownControl::PageLabels() const {
    const CTreeViewCtrl tree(Find(WindowClass::TreeView));
    std::vector<std::u16string> labels;
    for (const HTREEITEM item : AllItems(tree))
        if (!tree.GetChildItem(item))
            labels.push_back(tree.GetItemText(item));
    return labels;
}

HTREEITEM ShownControl::TreeItem(std::u16string_view label) const {
    const CTreeViewCtrl tree(Find(WindowClass::TreeView));
    const std::vector<HTREEITEM> items = AllItems(tree);
    for (const HTREEITEM item : std::views::reverse(items))
        if (tree.GetItemText(item) == label)
            return item;
    ThrowMissing("navigation entry " + ToUtf8(label));
}

void ShownControl::GoTo(std::u16string_view label) const {
    const HWND tree = Find(WindowClass::TreeView);
    const HTREEITEM item = TreeItem(label);
    CTreeViewCtrl(tree).EnsureVisible(item);
    User::ClickTreeItem(tree, item);
    Wait();
}

void ShownControl::Click(std::u16string_view button) const {
    User::Click(Button(button));
    Wait();
}

void ShownControl::Click(int item) const {
    User::Click(Item(item));
    Wait();
}

void ShownControl::Enter(int item, std::u16string_view text) const {
    User::Replace(Item(item), text);
    User::Press(VK_TAB);
    Wait();
}

std::vector<std::u16string> ShownControl::Choices(int item) const {
    // A list tells only the text of its selection. Selecting from the program notifies nobody.
    const CComboBox list(Item(item));
    const int selected = list.GetCurSel();
    std::vector<std::u16string> choices;
    for (int index = 0; index < list.GetCount(); ++index) {
        list.SetCurSel(index);
        choices.push_back(Text(item));
    }
    list.SetCurSel(selected);
    return choices;
}

void ShownControl::Choose(int item, std::u16string_view entry) const {
    const std::vector<std::u16string> choices = Choices(item);
    const auto choice = std::ranges::find(choices, entry);
    if (choice == choices.end())
        ThrowMissing("choice " + ToUtf8(entry));
    User::Choose(Item(item), static_cast<int>(choice - choices.begin()));
    Wait();
}

void ShownControl::SavePicture(std::string_view name) const {
    if (const char* folder = std::getenv("TEST_PICTURES")) {
        EXPECT_TRUE(
            User::SavePicture(Window(), std::filesystem::path(folder) / (std::string(name) + ".png")));
    }
}
