/*
 * Wraps a Qt tree widget whose items are known to the program by handles only. Each item enters
 * itself in its tree's table and leaves it when destroyed, so a stale handle is simply not found.
 * The CTreeViewCtrl methods look up the item first and then act on the tree that owns it. Changes
 * of the selection, by the user or through SelectItem, come together in ReportSelection, which
 * compares them with the last reported handle and notifies the program. Images are kept as
 * positions in a list that can be replaced at any time.
 */
#include "platform/windows/controls/TreeView.h"

#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Look.h"
#include "platform/windows/qt/Peer.h"
#include "platform/windows/qt/Pictures.h"

#include <QMouseEvent>
#include <QTreeWidget>

#include <map>

namespace Toolkit {
namespace {

/// Is in its tree's table from its construction to its destruction, also when it goes with its parent.
class TreeItem final : public QTreeWidgetItem {
public:
    using Table = std::map<HTREEITEM, TreeItem*>;

    // The table is held by reference and must outlive the item, whose destructor erases from it.
    explicit TreeItem(Table& table)
        : m_table(table) {
        m_table.emplace(handle, this);
    }
    ~TreeItem() override { m_table.erase(handle); }

    // The cast relies on the tree holding no other kind of item. The invisible root is not a
    // TreeItem and must not be passed.
    static HTREEITEM HandleOf(const QTreeWidgetItem* item) {
        return item ? static_cast<const TreeItem*>(item)->handle : nullptr;
    }

    const HTREEITEM handle = NextHandle();
    int image = 0;

private:
    // One counter serves all trees, so a handle from one tree is not found in another. It starts
    // at 1, which keeps null free to mean no item.
    static HTREEITEM NextHandle() {
        static uintptr_t last = 0;
        return std::bit_cast<HTREEITEM>(++last);
    }

    Table& m_table;
};

class TreeView final : public QTreeWidget, public Peer {
public:
    TreeView()
        : Peer(static_cast<QWidget&>(*this)) {
        setHeaderHidden(true);
        setIconSize({16, 16});
        setIndentation(16);
        setUniformRowHeights(true);
        QPalette colors; // a light selection, on which the state icons stay readable
        colors.setColor(QPalette::Highlight, LightSelection);
        colors.setColor(QPalette::HighlightedText, ToQColor(COLOR_WINDOWTEXT));
        setPalette(colors);
    }
    // The base class would delete the items only after m_items is gone, and their destructors
    // would then erase from a dead table.
    ~TreeView() override { clear(); } // while the table exists

    TreeItem* Item(HTREEITEM handle) const {
        const auto found = m_items.find(handle);
        return found == m_items.end() ? nullptr : found->second;
    }

    // Null, with nothing inserted, if a parent is given that the tree doesn't have.
    HTREEITEM Insert(const QString& text, int image, HTREEITEM parentHandle, HTREEITEM after) {
        QTreeWidgetItem* const above = parentHandle ? Item(parentHandle) : invisibleRootItem();
        if (!above)
            return nullptr;
        auto* const item = new TreeItem(m_items);
        item->setText(0, text);
        SetImage(*item, image);
        // This is -1 if the handle is null, stale or that of another parent's child. With three
        // children, naming the first inserts at 1, and -1 inserts at 3.
        const int previous = above->indexOfChild(Item(after));
        above->insertChild(previous < 0 ? above->childCount() : previous + 1, item);
        return item->handle;
    }

    // Destroying the item destroys its descendants, and each takes its handle out of the table.
    // Selected() is then null if the selected item was among them, whatever Qt has selected since.
    // No notification is sent.
    void Delete(TreeItem* item) {
        delete item;
        if (!Selected()) { // the toolkit has selected a neighbour
            setCurrentItem(nullptr);
            clearSelection();
        }
    }

    // Keeps the position even if the list has no such image, so that a longer list set later can
    // show it.
    void SetImage(TreeItem& item, int image) {
        item.image = image;
        item.setIcon(0, HasImage(image) ? m_icons[image] : QIcon());
    }

    HICON ImageOf(const TreeItem& item) const {
        return HasImage(item.image) ? m_images[item.image] : HICON();
    }

    void SetImages(std::vector<HICON> images) {
        m_images = std::move(images);
        m_icons.clear();
        std::ranges::transform(m_images, std::back_inserter(m_icons), ToIcon);
        // Items hold copies of their icons, so each one is given its icon again from the new list.
        for (const auto& [handle, item] : m_items)
            SetImage(*item, item->image);
    }

    // m_selected may be stale after a deletion. As handles are not used again, the look-up is
    // enough to tell.
    HTREEITEM Selected() const { return Item(m_selected) ? m_selected : nullptr; }

    void Select(TreeItem& item) {
        setCurrentItem(&item, 0, QItemSelectionModel::ClearAndSelect);
        scrollToItem(&item);
        // Comes last, because the handler may delete the item.
        ReportSelection();
    }

private:
    bool HasImage(int image) const { return image >= 0 && image < std::ssize(m_images); }

    /// After the toolkit has finished with the event, because the handler may delete every item.
    void ReportSelection() {
        // Null if nothing is selected, which is not reported.
        const HTREEITEM now = TreeItem::HandleOf(selectedItems().value(0));
        if (!now || now == m_selected)
            return;
        // The order matters: Selected() must still give the old item here, or null if that was
        // deleted. m_selected is set before Notify so that the handler already reads the new
        // selection, and selecting the same item again there doesn't notify twice.
        NMTREEVIEW change{Header(TVN_SELCHANGED), Selected(), now};
        m_selected = now;
        Notify(change.hdr);
    }

    void ApplyStyle() override {
        setItemsExpandable(HasStyle(TVS_HASBUTTONS));
        setRootIsDecorated(HasStyle(TVS_LINESATROOT));
        setProperty(TreeLinesProperty, HasStyle(TVS_HASLINES));
        setFrameShape(HasStyle(WS_BORDER) || (ExStyle() & WS_EX_CLIENTEDGE) ? StyledPanel : NoFrame);
    }

    /// The user can move the selection by a press or a key, but neither remove it nor drag it along.
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex& index,
                                                         const QEvent* event) const override {
        // A press has already selected, so the move and the release that follow it change nothing.
        // Other events on a valid index select just that item, also with Ctrl held, which would
        // normally toggle it.
        const bool later =
            event && (event->type() == QEvent::MouseMove || event->type() == QEvent::MouseButtonRelease);
        return index.isValid() && !later ? QItemSelectionModel::ClearAndSelect
                                         : QItemSelectionModel::NoUpdate;
    }

    // Keeps Qt from selecting further items while the button is held down.
    void mouseMoveEvent(QMouseEvent*) override {}

    void mousePressEvent(QMouseEvent* event) override {
        // Qt handles the press first, so that ReportSelection sees its result and no event code
        // touches items that the handler deletes.
        QTreeWidget::mousePressEvent(event);
        Guarded([this] { ReportSelection(); });
    }

    void keyPressEvent(QKeyEvent* event) override {
        QTreeWidget::keyPressEvent(event);
        Guarded([this] { ReportSelection(); });
    }

    TreeItem::Table m_items;
    HTREEITEM m_selected = nullptr;
    std::vector<HICON> m_images;
    std::vector<QIcon> m_icons; // the same, for the toolkit
};

// Null for an unknown handle, so callers have one check to make.
TreeItem* FindItem(HWND window, HTREEITEM item) {
    return Ask<TreeView>(window, [item](TreeView& tree) { return tree.Item(item); });
}

// Only for items that have been inserted, as those from FindItem are; before that treeWidget() is
// null.
TreeView& TreeOf(const TreeItem& item) { return static_cast<TreeView&>(*item.treeWidget()); }

} // namespace

Peer* NewTreeView() { return new TreeView; }

} // namespace Toolkit

using namespace Toolkit;

HTREEITEM CTreeViewCtrl::InsertItem(std::u16string_view text, int image, HTREEITEM parent,
                                    HTREEITEM after) const {
    return Ask<TreeView>(Handle(),
                         [&](TreeView& tree) { return tree.Insert(ToQt(text), image, parent, after); });
}

bool CTreeViewCtrl::DeleteItem(HTREEITEM item) const {
    TreeItem* const found = FindItem(Handle(), item);
    if (found)
        TreeOf(*found).Delete(found);
    // Only compares the pointer, since the item itself is deleted by now.
    return found != nullptr;
}

void CTreeViewCtrl::DeleteAllItems() const {
    // m_selected keeps its old value, but Selected() answers null because the table is empty.
    if (auto* const tree = Find<TreeView>(Handle()))
        tree->clear();
}

std::u16string CTreeViewCtrl::GetItemText(HTREEITEM item) const {
    const TreeItem* const found = FindItem(Handle(), item);
    return found ? FromQt(found->text(0)) : std::u16string();
}

void CTreeViewCtrl::SetItemImage(HTREEITEM item, int image) const {
    // An unchanged image is skipped, which saves setting the icon again.
    if (TreeItem* const found = FindItem(Handle(), item); found && found->image != image)
        TreeOf(*found).SetImage(*found, image);
}

HICON CTreeViewCtrl::GetItemIcon(HTREEITEM item) const {
    const TreeItem* const found = FindItem(Handle(), item);
    return found ? TreeOf(*found).ImageOf(*found) : HICON();
}

void CTreeViewCtrl::SetImageList(std::vector<HICON> images) const {
    if (auto* const tree = Find<TreeView>(Handle()))
        tree->SetImages(std::move(images));
}

HTREEITEM CTreeViewCtrl::GetRootItem() const {
    return Ask<TreeView>(Handle(), [](TreeView& tree) { return TreeItem::HandleOf(tree.topLevelItem(0)); });
}

HTREEITEM CTreeViewCtrl::GetNextSiblingItem(HTREEITEM item) const {
    TreeItem* const found = FindItem(Handle(), item);
    if (!found)
        return nullptr;
    // parent() is null for a top-level item, whose siblings are the children of the invisible
    // root.
    const QTreeWidgetItem* const above =
        found->parent() ? found->parent() : TreeOf(*found).invisibleRootItem();
    // After the last sibling the index is out of range, for which child() gives null.
    return TreeItem::HandleOf(above->child(above->indexOfChild(found) + 1));
}

HTREEITEM CTreeViewCtrl::GetChildItem(HTREEITEM item) const {
    const TreeItem* const found = FindItem(Handle(), item);
    return found ? TreeItem::HandleOf(found->child(0)) : nullptr;
}

HTREEITEM CTreeViewCtrl::GetParentItem(HTREEITEM item) const {
    const TreeItem* const found = FindItem(Handle(), item);
    return found ? TreeItem::HandleOf(found->parent()) : nullptr;
}

HTREEITEM CTreeViewCtrl::GetSelectedItem() const { return Ask<TreeView>(Handle(), &TreeView::Selected); }

bool CTreeViewCtrl::SelectItem(HTREEITEM item) const {
    TreeItem* const found = FindItem(Handle(), item);
    if (found)
        TreeOf(*found).Select(*found);
    return found != nullptr;
}

void CTreeViewCtrl::Expand(HTREEITEM item) const {
    if (TreeItem* const found = FindItem(Handle(), item))
        found->setExpanded(true);
}

void CTreeViewCtrl::Collapse(HTREEITEM item) const {
    if (TreeItem* const found = FindItem(Handle(), item))
        found->setExpanded(false);
}

void CTreeViewCtrl::EnsureVisible(HTREEITEM item) const {
    // Qt also expands collapsed ancestors to bring the item into view.
    if (const TreeItem* const found = FindItem(Handle(), item))
        TreeOf(*found).scrollToItem(found);
}

RECT CTreeViewCtrl::GetItemRect(HTREEITEM item) const {
    const TreeItem* const found = FindItem(Handle(), item);
    if (!found)
        return {};
    const TreeView& tree = TreeOf(*found);
    // visualItemRect counts from the viewport, which a frame moves away from the control's corner.
    return FromQt(tree.visualItemRect(found).translated(tree.viewport()->pos()));
}
