// Colours, and those of the look by name.
#pragma once

#include "platform/com/Types.h"

/// 0x00BBGGRR.
using COLORREF = DWORD;

// Red is in the lowest byte: RGB(0x1F, 0x5F, 0xA8) gives 0x00A85F1F.
constexpr COLORREF RGB(BYTE red, BYTE green, BYTE blue) { return red | green << 8 | blue << 16; }
// The cast keeps only the lowest byte, so each of these three shifts its part down there first,
// and red needs no shift.
constexpr BYTE GetRValue(COLORREF color) { return static_cast<BYTE>(color); }
constexpr BYTE GetGValue(COLORREF color) { return static_cast<BYTE>(color >> 8); }
constexpr BYTE GetBValue(COLORREF color) { return static_cast<BYTE>(color >> 16); }

enum SystemColor {
    COLOR_ACTIVECAPTION, ///< the accent of the look
    COLOR_CAPTIONTEXT,
    COLOR_WINDOW, ///< behind editable text
    COLOR_WINDOWTEXT,
    COLOR_BTNFACE, ///< the background of dialogs
    COLOR_BTNSHADOW,
    COLOR_BTNHIGHLIGHT,
};

// The three names that only break share the white at the end, which is also the answer for a value
// outside the enumeration.
constexpr COLORREF GetSysColor(SystemColor color) {
    switch (color) {
    case COLOR_ACTIVECAPTION:
        return RGB(0x1F, 0x5F, 0xA8);
    case COLOR_WINDOWTEXT:
        return RGB(0x1B, 0x1F, 0x24);
    case COLOR_BTNFACE:
        return RGB(0xF6, 0xF7, 0xF9);
    case COLOR_BTNSHADOW:
        return RGB(0xC3, 0xC9, 0xD1);
    case COLOR_CAPTIONTEXT:
    case COLOR_WINDOW:
    case COLOR_BTNHIGHLIGHT:
        break;
    }
    return RGB(0xFF, 0xFF, 0xFF);
}
