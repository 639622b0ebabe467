/*
 * Creates, destroys and labels the one window of a simple control. Derived classes choose the
 * window class and style, and override the message handler only if they react to something.
 */
#include "ui/framework/controls/displays/SingleWindowControl.h"

#include "platform/xml/Dom.h"

void CSingleWindowControl::CreateInView(WindowClass windowClass, DWORD style, DWORD exStyle) {
    // The size is read from the geometry at this moment, so a size from the layout has to be
    // applied earlier.
    Create(GetViewWindow(), {.windowClass = windowClass,
                             .style = WS_CHILD | WS_VISIBLE | style,
                             .exStyle = exStyle,
                             .rect = MakeRect({0, 0}, GetGeometry().control)});
}

void CSingleWindowControl::DestroyControl() {
    if (!IsAttached())
        DestroyWindow(Handle());
}

void CSingleWindowControl::ReadLabel(const IXMLDOMNode& controlData) {
    // An empty attribute clears the text; a missing one keeps it.
    if (const auto label = controlData.getAttribute(u"label"))
        SetLabel(*label);
}

bool CSingleWindowControl::ProcessWindowMessage(UINT /*message*/, WPARAM /*wParam*/, LPARAM /*lParam*/,
                                                LRESULT& /*result*/) {
    return false;
}
