/*
 * Passes the content size and the scroll offset between CScrollView and the Panel behind its
 * window.
 */
#include "platform/windows/controls/ScrollView.h"

#include "platform/windows/qt/Panel.h"

using namespace Toolkit;

void CScrollView::SetContentSize(SIZE size) const {
    if (auto* const panel = Find<Panel>(Handle()))
        panel->SetContentSize(ToQt(size));
}

// The fallback is spelled out because a default QSize is (-1, -1).
SIZE CScrollView::GetContentSize() const { return FromQt(Ask<Panel>(Handle(), &Panel::ContentSize, {0, 0})); }

POINT CScrollView::GetScrollOffset() const { return FromQt(Ask<Panel>(Handle(), &Panel::ScrollOffset)); }
