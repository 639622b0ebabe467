// The dialog template of the measurement units page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace MeasUnitsDialog {

enum ItemId { Group = 1005, NoteGroup = 273, Note = 274 };

constexpr ItemRow PrimaryUnits{.label = 239, .icon = 256, .value = 251};
constexpr ItemRow SecondaryUnits{.label = 253, .icon = 255, .value = 252};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Measurement Units", {8, 4, 236, 68}),
    Item::Label(PrimaryUnits.label, u"PV Units", {61, 27, 36, 8}),
    Item::Icon(PrimaryUnits.icon, {97, 24, 21, 20}),
    Item::DropDownList(PrimaryUnits.value, {112, 24, 99, 80}),
    Item::Label(SecondaryUnits.label, u"SV Units", {61, 48, 36, 8}),
    Item::Icon(SecondaryUnits.icon, {97, 45, 21, 20}),
    Item::DropDownList(SecondaryUnits.value, {112, 45, 99, 96}),

    Item::GroupBox(NoteGroup, u"Note", {8, 74, 236, 52}),
    Item::Text(Note, {}, {23, 90, 208, 32}),
};
constexpr DialogTemplate Dialog{.id = 108, .size = {254, 134}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"MeasurementUnits_GroupBox"},
    {NoteGroup, u"HartPage_Note_Group"},
    {Note, u"MeasurementUnits_Note_Online", u"MeasurementUnits_Note_Offline"},
};

} // namespace MeasUnitsDialog
