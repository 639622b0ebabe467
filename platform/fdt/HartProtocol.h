// How FDT names the HART protocol.
#pragma once

#include <string_view>

constexpr std::u16string_view HartProtocolId = u"036D1498-387B-11D4-86E1-00E0987270B9";
