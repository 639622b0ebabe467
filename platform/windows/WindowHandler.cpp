/*
 * Ties a handler object to a window and settles who destroys that window. Create and CreateDialog
 * build the window first and then go through Adopt, which subclasses it, takes ownership and sends
 * the first message. A window taken over with SubclassWindow alone is not owned and outlives the
 * handler.
 */
#include "platform/windows/WindowHandler.h"

#include "platform/windows/qt/Peer.h"

using Toolkit::Peer;

namespace {

RECT ToPixels(const DialogRect& rect) {
    const SIZE offset = DialogUnitsToPixels({rect.x, rect.y});
    return MakeRect({offset.cx, offset.cy}, DialogUnitsToPixels({rect.width, rect.height}));
}

/// A screen reader names a field by the text that stands before it.
void NameFields(HWND dialog) {
    // The label stays in force until the next static with text: after "Size", two edits in a row
    // are both named "Size". Check boxes and radio buttons count as fields but are left out, as
    // they carry their own text.
    QString label;
    for (const Peer* const item : Peer::Find(dialog)->Children()) {
        if (item->Class() == WindowClass::Static && !item->Text().isEmpty())
            label = item->Text();
        else if (item->IsField() && item->Class() != WindowClass::Button)
            item->Widget().setAccessibleName(label);
    }
}

} // namespace

CWindowHandler::~CWindowHandler() {
    // The handle is saved because UnsubclassWindow clears both members. Letting go comes first,
    // since the derived part is gone by now and WM_DESTROY would otherwise end in a pure virtual
    // call.
    const HWND owned = m_ownsWindow ? m_window : nullptr;
    UnsubclassWindow();
    DestroyWindow(owned);
}

HWND CWindowHandler::Create(HWND parent, const WindowDescription& description) {
    return m_window ? nullptr : Adopt(CreateWindowEx(parent, description), WM_CREATE, 0);
}

HWND CWindowHandler::CreateDialog(HWND parent, const DialogTemplate& dialog, LPARAM initParam) {
    if (m_window)
        return nullptr;
    const HWND window = CreateWindowEx(parent, {.style = dialog.style,
                                                .exStyle = dialog.exStyle,
                                                .rect = MakeRect({}, DialogUnitsToPixels(dialog.size))});
    if (!window)
        return nullptr;
    for (const DialogItem& item : dialog.items) {
        const HWND child = CreateWindowEx(
            window, {item.windowClass, item.text, item.style, item.exStyle, ToPixels(item.rect), item.id});
        HostComponent(child, item.component);
    }
    // All items must exist by now, and names that a WM_INITDIALOG handler sets must come later to
    // replace these.
    NameFields(window);
    return Adopt(window, WM_INITDIALOG, initParam);
}

HWND CWindowHandler::Adopt(HWND window, UINT firstMessage, LPARAM lParam) {
    if (!SubclassWindow(window))
        return nullptr;
    // From the message on, only the local handle is used, because a handler may delete this object
    // inside it. Ownership is therefore recorded before, so that the destructor takes the window
    // along.
    m_ownsWindow = true;
    try {
        SendMessage(window, firstMessage, 0, lParam);
    } catch (...) {
        DestroyWindow(window);
        throw;
    }
    return IsWindow(window) ? window : nullptr;
}

bool CWindowHandler::SubclassWindow(HWND window) {
    Peer* const peer = Peer::Find(window);
    if (m_window || !peer)
        return false;
    peer->Handlers().Add(*this);
    m_window = window;
    return true;
}

void CWindowHandler::UnsubclassWindow() {
    if (Peer* const peer = Peer::Find(m_window))
        peer->Handlers().Remove(*this);
    m_window = nullptr;
    // Letting go also gives up ownership: the window lives on, and the destructor will not destroy
    // it.
    m_ownsWindow = false;
}

bool CWindowHandler::ReflectNotifications(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    if ((message != WM_COMMAND && message != WM_NOTIFY) || lParam == 0)
        return false;
    // WM_COMMAND holds the control's handle in lParam itself, WM_NOTIFY a pointer to a structure
    // with the handle in it. WM_COMMAND goes back as 0x2000 + 0x0111 = 0x2111.
    const HWND control = message == WM_COMMAND ? WindowOf(lParam) : ParameterAs<NMHDR>(lParam).hwndFrom;
    result = SendMessage(control, OCM__BASE + message, wParam, lParam);
    return true;
}
