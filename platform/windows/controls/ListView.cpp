/*
 * Shows the table as a tree widget whose rows are top-level items; CListViewCtrl finds the widget
 * behind its window handle and passes its calls on. A check box changed by the user, and one
 * changed by SetCheckState, both end in ReportCheck, which notifies only if the state differs from
 * the one it last reported for that row. The extended style must be set before rows are inserted,
 * because a row gets its check box on insertion.
 */
#include "platform/windows/controls/ListView.h"

#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Peer.h"

#include <QHeaderView>
#include <QPainter>
#include <QTreeWidget>

#include <algorithm>

namespace Toolkit {
namespace {

class ListView final : public QTreeWidget, public Peer {
public:
    ListView()
        : Peer(static_cast<QWidget&>(*this)) {
        setRootIsDecorated(false);
        setUniformRowHeights(true);
        // The signal comes for every change of an item, new texts included. ReportCheck sorts out
        // those that leave the check box as it was.
        connect(this, &QTreeWidget::itemChanged, this,
                [this](QTreeWidgetItem* item) { Guarded([&] { ReportCheck(*item); }); });
    }

    void SetExtendedStyle(DWORD style) {
        m_extendedStyle = style;
        setSelectionBehavior(style & LVS_EX_FULLROWSELECT ? SelectRows : SelectItems);
    }

    void AddColumn(const QString& heading, int width) {
        // The count comes from m_columns and not from the widget: the first call sets it to 1,
        // which the widget has already, and so fills that column instead of adding a second.
        setColumnCount(m_columns + 1);
        headerItem()->setText(m_columns, heading);
        setColumnWidth(m_columns++, width);
    }

    int Insert(int row, const QString& text) {
        auto* const item = new QTreeWidgetItem(QStringList(text));
        // Set while the item belongs to no tree, so no signal is raised. Unchecked also agrees
        // with the missing ReportedCheckRole, which reads as false.
        if (m_extendedStyle & LVS_EX_CHECKBOXES)
            item->setCheckState(0, Qt::Unchecked);
        // A row past the end is appended: with 3 rows, row 10 becomes 3.
        insertTopLevelItem(std::min(row, topLevelItemCount()), item);
        return indexOfTopLevelItem(item);
    }

    /// Reported outside the toolkit's signal, so that what the handler throws reaches the caller.
    void SetCheck(QTreeWidgetItem& item, bool checked) {
        {
            // Otherwise itemChanged would report the change first, inside the signal, and the call
            // below would find nothing left to report.
            const QSignalBlocker silent(this);
            item.setCheckState(0, checked ? Qt::Checked : Qt::Unchecked);
        }
        ReportCheck(item);
    }

private:
    static constexpr int ReportedCheckRole = Qt::UserRole;

    void ReportCheck(QTreeWidgetItem& item) {
        const bool checked = item.checkState(0) == Qt::Checked;
        if (checked == item.data(0, ReportedCheckRole).toBool())
            return;
        // Stored before the notification. Storing raises itemChanged and so enters this method
        // again, where the states now agree and it stops. A handler that flips the box back is
        // also compared with the new state.
        item.setData(0, ReportedCheckRole, checked);
        NMLISTVIEW change{Header(LVN_ITEMCHANGED), indexOfTopLevelItem(&item),
                          checked ? LVIS_CHECKED : LVIS_UNCHECKED};
        Notify(change.hdr);
    }

    void ApplyStyle() override { setHeaderHidden((Style() & LVS_TYPEMASK) != LVS_REPORT); }

    void drawRow(QPainter* painter, const QStyleOptionViewItem& option,
                 const QModelIndex& index) const override {
        // The row is painted first, so that the grid lies on top of its background and selection.
        QTreeWidget::drawRow(painter, option, index);
        if (!(m_extendedStyle & LVS_EX_GRIDLINES))
            return;
        const QColor color = ToQColor(COLOR_BTNSHADOW).lighter(110);
        const QRect& row = option.rect;
        painter->fillRect(0, row.bottom(), viewport()->width(), 1, color);
        // The line takes the last pixel of each column: one that starts at 40 and is 100 wide gets
        // it at 139. The position follows horizontal scrolling.
        for (int column = 0; column < m_columns; ++column)
            painter->fillRect(columnViewportPosition(column) + columnWidth(column) - 1, row.top(), 1,
                              row.height(), color);
    }

    DWORD m_extendedStyle = 0;
    int m_columns = 0; // the toolkit has one from the start
};

// Null for a row that does not exist, which each caller tests.
QTreeWidgetItem* FindRow(HWND window, int row) {
    return Ask<ListView>(window, [row](ListView& list) { return list.topLevelItem(row); });
}

} // namespace

Peer* NewListView() { return new ListView; }

} // namespace Toolkit

using namespace Toolkit;

void CListViewCtrl::SetExtendedListViewStyle(DWORD style) const {
    if (auto* const list = Find<ListView>(Handle()))
        list->SetExtendedStyle(style);
}

void CListViewCtrl::AddColumn(std::u16string_view heading, int width) const {
    if (auto* const list = Find<ListView>(Handle()))
        list->AddColumn(ToQt(heading), width);
}

int CListViewCtrl::InsertItem(int row, std::u16string_view text) const {
    // The fallback is -1, since 0 would be a valid row.
    return Ask<ListView>(
        Handle(), [&](ListView& list) { return list.Insert(row, ToQt(text)); }, -1);
}

void CListViewCtrl::SetItemText(int row, int column, std::u16string_view text) const {
    if (QTreeWidgetItem* const item = FindRow(Handle(), row))
        item->setText(column, ToQt(text));
}

std::u16string CListViewCtrl::GetItemText(int row, int column) const {
    const QTreeWidgetItem* const item = FindRow(Handle(), row);
    return item ? FromQt(item->text(column)) : std::u16string();
}

void CListViewCtrl::DeleteAllItems() const {
    if (auto* const list = Find<ListView>(Handle()))
        list->clear();
}

int CListViewCtrl::GetItemCount() const { return Ask<ListView>(Handle(), &ListView::topLevelItemCount); }

RECT CListViewCtrl::GetItemRect(int row) const {
    const QTreeWidgetItem* const item = FindRow(Handle(), row);
    if (!item)
        return {};
    // The item's rectangle is relative to the viewport, which lies below the header. Adding the
    // viewport's position makes it relative to the control: under a header 24 pixels high, a row
    // at 0 is answered as 24.
    const QTreeWidget& list = *item->treeWidget();
    return FromQt(list.visualItemRect(item).translated(list.viewport()->pos()));
}

bool CListViewCtrl::GetCheckState(int row) const {
    const QTreeWidgetItem* const item = FindRow(Handle(), row);
    return item && item->checkState(0) == Qt::Checked;
}

void CListViewCtrl::SetCheckState(int row, bool checked) const {
    if (QTreeWidgetItem* const item = FindRow(Handle(), row))
        Find<ListView>(Handle())->SetCheck(*item, checked);
}
