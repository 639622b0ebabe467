/*
 * Moves the keyboard focus, handles a dialog's keys and runs message hooks. A Tab key goes from
 * IsDialogMessage to GetNextDlgTabItem, which flattens the window tree into a list and picks the
 * next stop, and then to SetFocus. Hooks are separate: each CMessageHook owns its procedure, while
 * the shared list that RunHooks walks holds weak references.
 */
#include "platform/windows/Keyboard.h"

#include "platform/windows/qt/Focus.h"
#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/InputRouter.h"
#include "platform/windows/qt/Panel.h"

#include <algorithm>

using namespace Toolkit;

namespace {

/// Never destroyed: a hook may be a static object of a module.
std::vector<std::weak_ptr<CMessageHook::Procedure>>& Hooks() {
    static auto& hooks = *std::make_unique<std::vector<std::weak_ptr<CMessageHook::Procedure>>>().release();
    return hooks;
}

struct TabEntry {
    const Peer* window;
    bool isStop;
};

/// All descendants in tab order, so that Tab finds its way on from any of them.
void ListTabOrder(const Peer& parent, bool reachable, std::vector<TabEntry>& order) {
    for (const Peer* const child : parent.Children()) {
        // A hidden or disabled window makes its whole subtree unusable, yet the subtree is still
        // listed so that Tab can start there.
        const bool usable = reachable && child->HasStyle(WS_VISIBLE) && !child->HasStyle(WS_DISABLED);
        const bool isAddress = child->Class() == WindowClass::IPAddress; // its edits are the stops
        order.push_back({child, usable && child->HasStyle(WS_TABSTOP) && !isAddress});
        // An address field is no stop itself; its WS_TABSTOP decides whether its edits can be.
        const bool goesInside = (child->ExStyle() & WS_EX_CONTROLPARENT) ||
                                child->Class() == WindowClass::Window ||
                                (isAddress && child->HasStyle(WS_TABSTOP));
        ListTabOrder(*child, usable && goesInside, order);
    }
}

bool Tab(HWND dialog, HWND from) {
    const auto direction = IsKeyDown(VK_SHIFT) ? TabDirection::Backward : TabDirection::Forward;
    const HWND next = GetNextDlgTabItem(dialog, from, direction);
    SetFocus(next);
    return next != nullptr;
}

} // namespace

HWND GetFocus() { return Focus::Current(); }

void SetFocus(HWND window) {
    Peer* peer = Peer::Find(window);
    if (!peer)
        return;
    // An address field passes the focus on to its first edit, but only while it is enabled.
    if (peer->Class() == WindowClass::IPAddress && IsWindowEnabled(window) && !peer->Children().empty())
        peer = peer->Children().front();
    if (!InputRouter::IsTabbing())
        return Focus::Set(*peer, Qt::OtherFocusReason);
    // Reached by Tab, a button shows its focus frame and an edit selects its text.
    peer->Widget().window()->setAttribute(Qt::WA_KeyboardFocusChange);
    Panel::ScrollIntoView(*peer);
    Focus::Set(*peer, IsKeyDown(VK_SHIFT) ? Qt::BacktabFocusReason : Qt::TabFocusReason);
}

bool IsKeyDown(VirtualKey key) {
    return (key == VK_SHIFT && InputRouter::Modifiers().testFlag(Qt::ShiftModifier)) ||
           (key == VK_CONTROL && InputRouter::Modifiers().testFlag(Qt::ControlModifier));
}

HWND GetNextDlgTabItem(HWND dialog, HWND start, TabDirection direction) {
    std::vector<TabEntry> order;
    if (const Peer* const peer = Peer::Find(dialog))
        ListTabOrder(*peer, true, order);
    if (direction == TabDirection::Backward)
        std::ranges::reverse(order);
    // Puts the start last: from B, the order A B C D becomes C D A B, so the search wraps round
    // and returns B only if it is the sole stop. A start that is not in the list leaves the search
    // at the first entry, or the last when going backward.
    if (const auto from = std::ranges::find(order, Peer::Find(start), &TabEntry::window); from != order.end())
        std::ranges::rotate(order, from + 1);
    const auto next = std::ranges::find_if(order, &TabEntry::isStop);
    return next == order.end() ? nullptr : next->window->Hwnd();
}

bool IsDialogMessage(HWND dialog, const MSG& message) {
    const Peer* const target = Peer::Find(message.hwnd);
    if (message.message != WM_KEYDOWN || !target ||
        (message.hwnd != dialog && !IsChild(dialog, message.hwnd)))
        return false;
    switch (message.wParam) {
    case VK_TAB:
        // Ctrl+Tab is left to others, and so is Tab when the dialog has no stop.
        return !IsKeyDown(VK_CONTROL) && Tab(dialog, message.hwnd);
    case VK_RETURN:
        return !target->WantsEnter();
    case VK_ESCAPE:
        return true;
    default:
        return false;
    }
}

CMessageHook::CMessageHook(Procedure procedure)
    : m_procedure(std::make_shared<Procedure>(std::move(procedure))) {
    // Inserted at the front, so the newest hook runs first.
    Hooks().insert(Hooks().begin(), m_procedure);
}

CMessageHook::~CMessageHook() {
    std::erase_if(Hooks(), [this](const auto& hook) { return hook.lock() == m_procedure; });
}

bool Toolkit::RunHooks(MSG& message) {
    const Graveyard::Delay delay;
    // Walks a copy, because a procedure may add or remove hooks. The lock keeps a procedure alive
    // while it runs, even if its hook is destroyed by it, and a hook destroyed earlier in the walk
    // is skipped.
    for (const auto& hook : std::vector(Hooks())) {
        if (const auto procedure = hook.lock())
            Guarded([&] { (*procedure)(message); });
    }
    // A hook swallows a message by setting it to WM_NULL; the hooks after it still run and see the
    // change.
    return message.message != WM_NULL;
}
