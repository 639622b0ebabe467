// The dialog template of the process variables page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace ProcessVariablesDialog {

enum ItemId { Group = 1003 };

constexpr ItemRow PrimaryValue{.label = 237, .icon = 221, .value = 203, .unit = 205};
constexpr ItemRow PercentOfSpan{.label = 240, .icon = 225, .value = 204, .unit = 206};
constexpr ItemRow SecondaryValue{.label = 244, .icon = 222, .value = 228, .unit = 207};
constexpr ItemRow SensorTemperature{.label = 245, .icon = 223, .value = 231, .unit = 208};
constexpr ItemRow ElectronicsTemperature{.label = 249, .icon = 224, .value = 250, .unit = 209};
constexpr ItemRow LoopCurrent{.label = 233, .icon = 226, .value = 232, .unit = 210};
constexpr ItemRow LowerRangeValue{.label = 236, .value = 235, .unit = 211};
constexpr ItemRow UpperRangeValue{.label = 239, .value = 238, .unit = 212};
constexpr ItemRow LowerRangeLimit{.label = 258, .value = 259, .unit = 213};
constexpr ItemRow UpperRangeLimit{.label = 260, .value = 261, .unit = 214};
constexpr ItemRow MinimumSpan{.label = 264, .value = 265, .unit = 215};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Process Variables", {8, 4, 271, 252}),
    Item::Label(PrimaryValue.label, u"Primary Variable", {12, 28, 88, 8}),
    Item::Icon(PrimaryValue.icon, {103, 26, 21, 20}),
    Item::Edit(PrimaryValue.value, {117, 24, 97, 14}).With(ES_READONLY),
    Item::Text(PrimaryValue.unit, u"UnKnown", {219, 28, 55, 9}),
    Item::Label(PercentOfSpan.label, u"PV % Span", {12, 48, 88, 8}),
    Item::Icon(PercentOfSpan.icon, {103, 46, 21, 20}),
    Item::Edit(PercentOfSpan.value, {117, 44, 97, 14}).With(ES_READONLY),
    Item::Text(PercentOfSpan.unit, u"%", {219, 48, 55, 9}),
    Item::Label(SecondaryValue.label, u"SV", {12, 68, 88, 8}),
    Item::Icon(SecondaryValue.icon, {103, 66, 21, 20}),
    Item::Edit(SecondaryValue.value, {117, 64, 97, 14}).With(ES_READONLY),
    Item::Text(SecondaryValue.unit, u"UnKnown", {219, 68, 55, 9}),
    Item::Label(SensorTemperature.label, u"TV", {12, 88, 88, 8}),
    Item::Icon(SensorTemperature.icon, {103, 86, 21, 20}),
    Item::Edit(SensorTemperature.value, {117, 84, 97, 14}).With(ES_READONLY),
    Item::Text(SensorTemperature.unit, u"UnKnown", {219, 88, 55, 9}),
    Item::Label(ElectronicsTemperature.label, u"QV", {12, 108, 88, 8}),
    Item::Icon(ElectronicsTemperature.icon, {103, 106, 21, 20}),
    Item::Edit(ElectronicsTemperature.value, {117, 104, 97, 14}).With(ES_READONLY),
    Item::Text(ElectronicsTemperature.unit, u"UnKnown", {219, 108, 55, 9}),
    Item::Label(LoopCurrent.label, u"PV Analog Output", {12, 128, 88, 8}),
    Item::Icon(LoopCurrent.icon, {103, 126, 21, 20}),
    Item::Edit(LoopCurrent.value, {117, 124, 97, 14}).With(ES_READONLY),
    Item::Text(LoopCurrent.unit, u"UnKnown", {219, 128, 55, 9}),
    Item::Label(LowerRangeValue.label, u"PV LRV", {12, 148, 88, 8}),
    Item::Edit(LowerRangeValue.value, {117, 144, 97, 14}).With(ES_READONLY),
    Item::Text(LowerRangeValue.unit, u"UnKnown", {219, 148, 55, 9}),
    Item::Label(UpperRangeValue.label, u"PV URV", {12, 167, 88, 8}),
    Item::Edit(UpperRangeValue.value, {117, 163, 97, 14}).With(ES_READONLY),
    Item::Text(UpperRangeValue.unit, u"UnKnown", {219, 167, 55, 9}),
    Item::Label(LowerRangeLimit.label, u"PV LRL", {12, 187, 88, 8}),
    Item::Edit(LowerRangeLimit.value, {117, 183, 97, 14}).With(ES_READONLY),
    Item::Text(LowerRangeLimit.unit, u"UnKnown", {219, 187, 55, 9}),
    Item::Label(UpperRangeLimit.label, u"PV URL", {12, 207, 88, 8}),
    Item::Edit(UpperRangeLimit.value, {117, 203, 97, 14}).With(ES_READONLY),
    Item::Text(UpperRangeLimit.unit, u"UnKnown", {219, 207, 55, 9}),
    Item::Label(MinimumSpan.label, u"PV Minimum Span", {12, 227, 88, 8}),
    Item::Edit(MinimumSpan.value, {117, 223, 97, 14}).With(ES_READONLY),
    Item::Text(MinimumSpan.unit, u"UnKnown", {219, 227, 55, 9}),
};
constexpr DialogTemplate Dialog{.id = 111, .size = {288, 269}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"Process_Variables_GroupBox"},
};

} // namespace ProcessVariablesDialog
