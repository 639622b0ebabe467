/*
 * Lays out a caption as a bold static with an etched line that starts where the text ends. Each
 * new label moves the line, so the font has to be set before the first label is measured.
 */
#include "ui/framework/controls/displays/FdtCaptionControl.h"

#include <algorithm>

void CFdtCaptionControl::CreateControl() {
    CreateInView(WindowClass::Static, SS_ENDELLIPSIS);
    SetWindowFont(Handle(), {.lfWeight = FW_BOLD});
    m_separator.Create(Handle(), {.windowClass = WindowClass::Static});
    // Gives the separator its first place: with no text it starts one space width from the left
    // edge.
    SetLabel({});
}

void CFdtCaptionControl::SetLabel(std::u16string_view label) {
    CSingleWindowControl::SetLabel(label);
    RECT line = GetClientRect(Handle());
    // The added space keeps a gap before the line. A text wider than the window leaves the
    // separator a width of 0 instead of a negative one.
    line.left = std::min(GetTextExtent(std::u16string(label) + u' ', GetWindowFont(Handle())).cx, line.right);
    MoveWindow(m_separator.Handle(), line);
}
