// The dialog template of the general page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace GeneralDialog {

enum ItemId { Group = 1006, SquareRootNote = 300 };

constexpr ItemRow Tag{.label = 204, .icon = 203, .value = 249};
constexpr ItemRow LowerRangeValue{.label = 236, .icon = 295, .value = 246, .unit = 242};
constexpr ItemRow UpperRangeValue{.label = 239, .icon = 293, .value = 247, .unit = 243};
constexpr ItemRow Damping{.label = 225, .icon = 233, .value = 253, .unit = 227};
constexpr ItemRow Mode{.label = 250, .icon = 254, .value = 251};
constexpr ItemRow Cutoff{.label = 256, .icon = 235, .value = 252, .unit = 276};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"General", {8, 4, 381, 141}),
    Item::Label(Tag.label, u"TAG", {14, 22, 74, 8}),
    Item::Icon(Tag.icon, {90, 19, 21, 20}),
    Item::Edit(Tag.value, {104, 19, 118, 12}),
    Item::Label(LowerRangeValue.label, u"PV LRV", {14, 41, 74, 8}),
    Item::Icon(LowerRangeValue.icon, {90, 39, 21, 20}),
    Item::Edit(LowerRangeValue.value, {104, 39, 118, 12}),
    Item::Text(LowerRangeValue.unit, u"", {227, 41, 55, 10}),
    Item::Label(UpperRangeValue.label, u"PV URV", {14, 62, 74, 8}),
    Item::Icon(UpperRangeValue.icon, {90, 60, 21, 20}),
    Item::Edit(UpperRangeValue.value, {104, 60, 118, 12}),
    Item::Text(UpperRangeValue.unit, u"", {227, 62, 55, 10}),
    Item::Label(Damping.label, u"Damping", {14, 83, 74, 8}),
    Item::Icon(Damping.icon, {90, 80, 21, 20}),
    Item::DropDownList(Damping.value, {104, 81, 118, 106}),
    Item::Text(Damping.unit, u"seconds", {227, 82, 55, 10}),
    Item::Label(Mode.label, u"PV Mode", {14, 106, 74, 8}),
    Item::Icon(Mode.icon, {90, 101, 21, 20}),
    Item::DropDownList(Mode.value, {104, 102, 118, 106}),
    Item::Text(SquareRootNote, {}, {227, 100, 152, 17}),
    Item::Label(Cutoff.label, u"PV Square Root Cutoff", {10, 127, 78, 8}),
    Item::Icon(Cutoff.icon, {90, 122, 21, 20}),
    Item::Edit(Cutoff.value, {104, 123, 118, 12}),
    Item::Text(Cutoff.unit, u"%", {227, 126, 55, 10}),
};
constexpr DialogTemplate Dialog{.id = 116, .size = {398, 154}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"General_GroupBox"},
    {SquareRootNote, u"IDC_SQRT_WRN_MSG"},
};

} // namespace GeneralDialog
