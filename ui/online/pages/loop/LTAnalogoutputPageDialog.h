// The dialog template of the loop test page.
#pragma once

#include "ui/pages/DevicePage.h"

namespace LoopTestDialog {

enum ItemId { Group = 276, EntryLabel = 286, Entry = 278, EntryUnit = 287, OverrideBox = 288, Advice = 292 };

constexpr ItemRow LoopCurrent{.label = 280, .icon = 285, .value = 279, .unit = 281};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Override Analog Output", {8, 4, 270, 84}),
    Item::Label(LoopCurrent.label, u"Analog Output", {16, 24, 88, 8}),
    Item::Icon(LoopCurrent.icon, {107, 22, 21, 20}),
    Item::Edit(LoopCurrent.value, {121, 21, 89, 14}).With(ES_READONLY),
    Item::Text(LoopCurrent.unit, u"mA", {214, 24, 55, 9}),
    Item::Label(EntryLabel, u"Override Analog Value", {16, 44, 88, 8}).With(SS_NOTIFY),
    Item::Control(Entry, WindowClass::ComboBox, {121, 41, 89, 48}, WS_TABSTOP | CBS_DROPDOWN),
    Item::Text(EntryUnit, u"mA", {214, 44, 55, 9}),
    Item::CheckBox(OverrideBox, u"Override Measurement", {30, 64, 101, 10}).With(BS_LEFTTEXT),
    Item::Text(Advice, u"", {8, 94, 270, 36}),
};
constexpr DialogTemplate Dialog{.id = 215, .size = {286, 134}, .items = Items};

} // namespace LoopTestDialog
