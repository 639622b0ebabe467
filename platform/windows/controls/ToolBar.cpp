/*
 * Lays out Qt tool buttons and separators from left to right on a canvas of fixed height. The
 * entries are kept in one vector in the order of their creation; adding or deleting one runs
 * Arrange, which computes each place anew for painting, tooltips and GetButtonRect. Clicks go out
 * as commands, and tooltip texts are asked for by notification each time. The CToolBarCtrl methods
 * find the bar by its handle and then the entry by its command id.
 */
#include "platform/windows/controls/ToolBar.h"

#include "platform/windows/qt/Canvas.h"
#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/Kinds.h"
#include "platform/windows/qt/Look.h"
#include "platform/windows/qt/Pictures.h"
#include "platform/windows/qt/ToolTips.h"

#include <QHelpEvent>
#include <QPainter>
#include <QToolButton>

#include <algorithm>

namespace Toolkit {
namespace {

constexpr int BarHeight = 28;
constexpr int Margin = 2;
constexpr int ButtonSide = BarHeight - 2 * Margin;
constexpr int SeparatorWidth = 9;

class ToolBar final : public Canvas {
public:
    struct Entry {
        ToolBarButton description;
        QToolButton* button = nullptr; // null for a separator
        QRect place = {};
    };

    // Null if no button has the id. The pointer leads into m_entries, so it holds only until the
    // next entry is added or deleted. Separators are passed over because their command is 0, which
    // would otherwise match a search for 0.
    Entry* FindEntry(int command) {
        const auto found = std::ranges::find_if(m_entries, [command](const Entry& entry) {
            return entry.button && entry.description.command == command;
        });
        return found == m_entries.end() ? nullptr : &*found;
    }

    void AddButton(const ToolBarButton& description) {
        auto* const button = new QToolButton(this);
        button->setAutoRaise(true);
        button->setFocusPolicy(Qt::NoFocus);
        button->setIcon(ToIcon(description.image));
        button->setIconSize({16, 16});
        button->setCheckable(description.kind == ToolBarButton::Kind::Check);
        // Must follow setCheckable: Qt ignores setChecked on a button that can't be checked, so a
        // plain button never starts as checked.
        button->setChecked(description.checked);
        button->setEnabled(description.enabled);
        // Captures the id and not the entry, because entries move in memory when the vector grows
        // or shrinks.
        connect(button, &QToolButton::clicked, this,
                [this, command = description.command] { Guarded([&] { Command(BN_CLICKED, command); }); });
        Add({description, button});
        // Qt leaves a child hidden that is created after its parent was shown.
        button->show();
    }

    void Add(Entry entry) {
        m_entries.push_back(std::move(entry));
        Arrange();
    }

    bool Delete(int command) {
        const Entry* const entry = FindEntry(command);
        if (!entry)
            return false;
        // Not deleted on the spot, because a click handler may delete the very button whose signal
        // is still being emitted. It comes before the erase, after which entry no longer points to
        // this button.
        Graveyard::Add(*entry->button);
        m_entries.erase(m_entries.begin() + (entry - m_entries.data()));
        Arrange();
        return true;
    }

private:
    int InitialHeight(int) const override { return BarHeight; }

    void Arrange() override {
        int x = 2 * Margin;
        for (Entry& entry : m_entries) {
            // With a button, a separator and a button, the places start at x = 4, 28 and 37: a
            // button takes 24 pixels and a separator 9.
            entry.place = {x, Margin, entry.button ? ButtonSide : SeparatorWidth, ButtonSide};
            x += entry.place.width();
            if (entry.button)
                entry.button->setGeometry(entry.place);
        }
        update();
    }

    void Paint(QPainter& painter) override {
        const QColor line = ToQColor(COLOR_BTNSHADOW);
        painter.fillRect(rect(), BarBackground);
        painter.fillRect(0, 0, width(), 1, line);
        // A separator is a line in the middle of its place, from y = 6 and 16 pixels high. One
        // that starts at 28 has its line at x = 32.
        for (const Entry& entry : m_entries) {
            if (!entry.button)
                painter.fillRect(entry.place.center().x(), 3 * Margin, 1, BarHeight - 6 * Margin, line);
        }
    }

    // The buttons have no Qt tooltip of their own, so the event passes on to the bar, with its
    // position in the bar's coordinates.
    bool event(QEvent* event) override {
        if (event->type() != QEvent::ToolTip)
            return Canvas::event(event);
        const auto& help = static_cast<QHelpEvent&>(*event);
        const auto entry = std::ranges::find_if(
            m_entries, [&](const Entry& each) { return each.button && each.place.contains(help.pos()); });
        if (entry == m_entries.end())
            return true;
        // A copy, because the handler may add or delete buttons and so invalidate the iterator.
        const QRect place = entry->place;
        NMTTDISPINFO request{{Hwnd(), entry->description.command, TTN_GETDISPINFOW}, {}};
        Guarded([&] { Notify(request.hdr); });
        // If the handler left the text empty, this hides the tooltip.
        ShowToolTip(ToQt(request.text), help.globalPos(), *this, place);
        return true;
    }

    std::vector<Entry> m_entries;
};

const ToolBar::Entry* FindEntry(HWND window, int command) {
    return Ask<ToolBar>(window, [command](ToolBar& bar) { return bar.FindEntry(command); });
}

} // namespace

Peer* NewToolBar() { return new ToolBar; }

} // namespace Toolkit

using namespace Toolkit;

void CToolBarCtrl::AddButton(const ToolBarButton& button) const {
    if (auto* const bar = Find<ToolBar>(Handle()))
        bar->AddButton(button);
}

void CToolBarCtrl::AddSeparator() const {
    if (auto* const bar = Find<ToolBar>(Handle()))
        bar->Add({});
}

bool CToolBarCtrl::DeleteButton(int command) const {
    return Ask<ToolBar>(Handle(), [command](ToolBar& bar) { return bar.Delete(command); });
}

void CToolBarCtrl::EnableButton(int command, bool enable) const {
    if (const auto* const entry = FindEntry(Handle(), command))
        entry->button->setEnabled(enable);
}

std::optional<ToolBarButton> CToolBarCtrl::GetButton(int command) const {
    const auto* const entry = FindEntry(Handle(), command);
    if (!entry)
        return {};
    ToolBarButton now = entry->description;
    // The description still holds the state at creation. Asking relative to the parent leaves out
    // whether the bar itself is disabled, so the answer is the button's own state.
    now.enabled = entry->button->isEnabledTo(entry->button->parentWidget());
    now.checked = entry->button->isChecked();
    return now;
}

RECT CToolBarCtrl::GetButtonRect(int command) const {
    const auto* const entry = FindEntry(Handle(), command);
    return entry ? FromQt(entry->place) : RECT{};
}
