#include "tests/frame/careless/Screen.h"

#include "platform/windows/controls/Splitter.h"
#include "platform/windows/qt/Embedding.h"
#include "tests/support/windows/User.h"

#include <QListWidget>

#include <algorithm>

namespace {

std::vector<HWND> VisibleIn(HWND parent, WindowClass kind) {
    std::vector<HWND> found = User::Children(parent, kind);
    std::erase_if(found, [](HWND window) { return !IsWindowVisible(window); });
    for (const HWND child : User::Children(parent))
        if (IsWindowVisible(child))
            std::ranges::copy(VisibleIn(child, kind), std::back_inserter(found));
    return found;
}

HWND First(const std::vector<HWND>& windows) { return windows.empty() ? nullptr : windows.front(); }

void CollectItems(const CTreeViewCtrl& tree, HTREEITEM first, std::vector<HTREEITEM>& items) {
    for (HTREEITEM item = first; item; item = tree.GetNextSiblingItem(item)) {
        items.push_back(item);
        if (const HTREEITEM child = tree.GetChildItem(item))
            CollectItems(tree, child, items);
    }
}

void CollectCells(const QAbstractItemModel& model, const QModelIndex& parent, QStringList& texts) {
    for (int row = 0; row < model.rowCount(parent); ++row) {
        for (int column = 0; model.hasIndex(row, column, parent); ++column)
            texts << model.index(row, column, parent).data().toString();
        CollectCells(model, model.index(row, 0, parent), texts);
    }
}

} // namespace

QPushButton& Screen::FrameButton(const QString& label) const {
    for (QPushButton* const button : m_window.findChildren<QPushButton*>())
        if (button->text() == label && !m_window.Controls().isAncestorOf(button))
            return *button;
    throw std::runtime_error("The window has no button " + label.toStdString());
}

int Screen::TabOf(Host::Application application) const {
    const auto entries = m_window.Controls().Entries();
    const auto entry = std::ranges::find(entries, application, &ControlTabs::Entry::application);
    return entry == entries.end() ? -1 : static_cast<int>(entry - entries.begin());
}

QStringList Screen::Messages() const {
    const auto& list = Named<QListWidget>("Messages");
    QStringList messages;
    for (int row = 0; row < list.count(); ++row)
        messages << list.item(row)->text().section("  ", 1).simplified();
    return messages;
}

std::vector<HWND> Screen::Windows(WindowClass kind) const {
    return VisibleIn(m_window.Controls().CurrentSite(), kind);
}

std::vector<HWND> Screen::OnPage(WindowClass kind) const { return VisibleIn(Page(), kind); }

HWND Screen::Button(std::u16string_view label) const {
    std::vector<HWND> buttons = Windows(WindowClass::Button);
    std::erase_if(buttons, [label](HWND button) { return GetWindowText(button) != label; });
    std::ranges::stable_partition(buttons, [this](HWND button) { return !IsChild(Page(), button); });
    return First(buttons);
}

CTreeViewCtrl Screen::Tree() const {
    return CTreeViewCtrl(First(User::Children(First(Windows(WindowClass::Splitter)), WindowClass::TreeView)));
}

bool Screen::IsTreeLocked() const { return Tree().Handle() && !IsWindowEnabled(Tree().Handle()); }

std::vector<HTREEITEM> Screen::TreeItems() const {
    std::vector<HTREEITEM> items;
    if (const CTreeViewCtrl tree = Tree(); tree.Handle())
        CollectItems(tree, tree.GetRootItem(), items);
    return items;
}

HWND Screen::Page() const {
    const HWND splitter = First(Windows(WindowClass::Splitter));
    return splitter ? CSplitterWindow(splitter).GetSplitterPane(SPLIT_PANE_RIGHT) : nullptr;
}

bool Screen::IsUsable(HWND window) {
    const QWidget* const widget = WidgetOf(window);
    if (!widget || !widget->isVisible())
        return false;
    for (; window; window = GetParent(window))
        if (!IsWindowEnabled(window))
            return false;
    return true;
}

QStringList Screen::TextsIn(const QWidget& widget) {
    QStringList texts{widget.toolTip(), widget.windowTitle()};
    for (const char* const property : {"text", "title", "currentText", "plainText"})
        texts << widget.property(property).toString();
    if (const auto* const view = qobject_cast<const QAbstractItemView*>(&widget); view && view->model())
        CollectCells(*view->model(), {}, texts);
    for (const QWidget* const child : widget.findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        if (child->isVisible())
            texts << TextsIn(*child);
    return texts;
}
