// Paints a static as a bold text on a colour gradient.
#pragma once

#include "platform/windows/WindowHandler.h"

/// It takes over an existing static.
class CGradientStatic final : public CWindowHandler {
public:
    /// From left to right.
    void SetColors(COLORREF start, COLORREF end);

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    COLORREF ColorOfBand(int band) const;

    COLORREF m_startColor = GetSysColor(COLOR_ACTIVECAPTION);
    COLORREF m_endColor = GetSysColor(COLOR_BTNFACE);
};
