// The two values that a trend can show.
#pragma once

#include <string_view>

/// In the chart and in exported files; the same in every language.
constexpr std::u16string_view PVName = u"PV Value";
constexpr std::u16string_view MAName = u"mA";

/// Which of them the user has ticked.
struct GraphSelection {
    bool showPV = true;
    bool showMA = true;

    bool Any() const { return showPV || showMA; }
    bool Both() const { return showPV && showMA; }
};

/// The primary value and the loop current at one moment. A value that is not shown is 0.
struct GraphValues {
    float pv = 0;
    float mA = 0;
};
