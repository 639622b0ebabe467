// Fonts. A font is its description: there is nothing to create or to free.
#pragma once

#include "platform/windows/Geometry.h"

#include <string>
#include <string_view>

constexpr LONG FW_THIN = 100;
constexpr LONG FW_NORMAL = 400;
constexpr LONG FW_BOLD = 700;

/// As it is constructed, it describes the default GUI font, which dialogs and controls use.
struct LOGFONT {
    /// Pixels. Positive: of a whole line; negative: of the characters; 0: the default.
    LONG lfHeight = 0;
    LONG lfWeight = FW_NORMAL;
    /// Empty for the default.
    std::u16string lfFaceName = {};

    bool operator==(const LOGFONT&) const = default;
};

/// The width of one line of text and the height of a line. Needs no window, but a CApplication.
SIZE GetTextExtent(std::u16string_view text, const LOGFONT& font = {});
