// The dialog template of the analog output page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace AnalogOutputDialog {

enum ItemId { Group = 1004 };

constexpr ItemRow LoopCurrent{.label = 233, .icon = 226, .value = 232, .unit = 241};
constexpr ItemRow LowerRangeValue{.label = 236, .value = 235, .unit = 242};
constexpr ItemRow UpperRangeValue{.label = 239, .value = 238, .unit = 243};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Analog Output", {8, 4, 260, 79}),
    Item::Label(LoopCurrent.label, u"PV Analog Output", {25, 20, 74, 8}),
    Item::Icon(LoopCurrent.icon, {101, 19, 21, 20}),
    Item::Edit(LoopCurrent.value, {115, 18, 89, 14}).With(ES_READONLY),
    Item::Text(LoopCurrent.unit, u"mA", {207, 20, 55, 10}),
    Item::Label(LowerRangeValue.label, u"PV LRV", {25, 41, 74, 8}),
    Item::Edit(LowerRangeValue.value, {115, 38, 89, 14}).With(ES_READONLY),
    Item::Text(LowerRangeValue.unit, u"", {207, 41, 55, 10}),
    Item::Label(UpperRangeValue.label, u"PV URV", {25, 61, 74, 8}),
    Item::Edit(UpperRangeValue.value, {115, 58, 89, 14}).With(ES_READONLY),
    Item::Text(UpperRangeValue.unit, u"", {207, 62, 55, 10}),
};
constexpr DialogTemplate Dialog{.id = 109, .size = {277, 94}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"AnalogOutput_GroupBox"},
    {LoopCurrent.label, u"pv_analog_value", u"LastRead_LoopCurrent"},
};

} // namespace AnalogOutputDialog
