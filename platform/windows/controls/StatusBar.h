// A bar of parts, each with an icon, a text and a tooltip.
#pragma once

#include "platform/windows/controls/ControlHandle.h"
#include "platform/windows/drawing/Image.h"

#include <span>

/// Has its own height from its creation on. Parts count from 0; others are ignored.
class CStatusBarCtrl : public CControlHandle {
public:
    using CControlHandle::CControlHandle;

    /// The pixels between two parts.
    static constexpr int PartGap = 2;

    /// The right edge of each part; -1 is that of the window.
    void SetParts(std::span<const int> rightEdges) const;

    void SetText(int part, std::u16string_view text) const;
    std::u16string GetText(int part) const;
    void SetTipText(int part, std::u16string_view text) const;
    std::u16string GetTipText(int part) const;
    void SetIcon(int part, const HICON& icon) const;
    HICON GetIcon(int part) const;
};
