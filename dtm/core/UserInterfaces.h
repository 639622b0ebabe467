// The DTM's two user interfaces: the functions that open them and their controls.
#pragma once

#include <cstdint>
#include <string_view>

enum FunctionId : int32_t { OfflineParameterize = 2, OnlineParameterize = 3 };

inline constexpr std::u16string_view OfflineControlProgId = u"VANTOROFFLINEGUI.PressureConfig";
inline constexpr std::u16string_view OnlineControlProgId = u"VANTORDTMGUI.PressureConfigView";
