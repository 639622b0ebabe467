// The dialog template of the output alarm page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace OutputAlarmDialog {

enum ItemId { Group = 268, Explanation = 269 };

constexpr ItemRow AlarmDirection{.label = 260, .icon = 286, .value = 287};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Output Alarm", {8, 4, 255, 74}),
    Item::Label(AlarmDirection.label, u"Output Alarm Code", {39, 26, 74, 8}),
    Item::Icon(AlarmDirection.icon, {113, 23, 21, 20}),
    Item::DropDownList(AlarmDirection.value, {127, 23, 95, 106}),
    Item::Text(Explanation, {}, {53, 47, 170, 24}),
};
constexpr DialogTemplate Dialog{.id = 115, .size = {272, 92}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"OutputAlarm_GroupBox"},
    {Explanation, u"AnalogOutput_Failure"},
};

} // namespace OutputAlarmDialog
