// The dialog template of the SV rerange.
#pragma once

#include "ui/pages/DevicePage.h"

namespace SVRerangeDialog {

enum ItemId {
    Advice = 292,
    AffectsCalibration = 311,
    Group = 314,
    CurrentLabel = 327,
    Question = 329,
    EntryLabel = 342,
    /// The progress or the result.
    Result = 347,
    Obstacle = 348,
    CurrentValue = 350,
    CurrentUnit = 351,
};

constexpr ItemRow OffsetEntry{.icon = 333, .value = 343, .unit = 344};
constexpr ItemRow FlowEntry{.icon = 338, .value = 345, .unit = 346};

constexpr DialogItem Items[] = {
    Item::Text(Advice, u"", {69, 16, 260, 11}),
    Item::GroupBox(Group, u"", {32, 31, 340, 51}),
    Item::Text(AffectsCalibration, u"", {69, 54, 290, 12}),
    Item::Text(CurrentLabel, u"", {69, 54, 115, 12}).Hidden(),
    Item::Edit(CurrentValue, {200, 52, 67, 12}).With(ES_READONLY).Hidden(),
    Item::Text(CurrentUnit, u"", {273, 54, 55, 9}).Hidden(),
    Item::Text(Question, u"", {69, 54, 290, 12}).Hidden(),
    Item::Text(EntryLabel, u"", {69, 54, 115, 12}).Hidden(),
    Item::Icon(OffsetEntry.icon, {185, 51, 21, 20}).Hidden(),
    Item::Edit(OffsetEntry.value, {200, 52, 67, 12}).Hidden(),
    Item::Text(OffsetEntry.unit, u"", {273, 54, 55, 9}).Hidden(),
    Item::Icon(FlowEntry.icon, {185, 51, 21, 20}).Hidden(),
    Item::Edit(FlowEntry.value, {200, 52, 67, 12}).Hidden(),
    Item::Text(FlowEntry.unit, u"", {273, 54, 55, 9}).Hidden(),
    Item::Text(Obstacle, u"", {69, 42, 290, 10}).Hidden(),
    Item::Text(Result, u"", {69, 54, 290, 18}).Hidden(),
};
constexpr DialogTemplate Dialog{.id = 1007, .size = {380, 94}, .items = Items};

constexpr int StepItems[] = {Advice,   AffectsCalibration, CurrentLabel, CurrentValue, CurrentUnit,
                             Question, EntryLabel,         Obstacle,     Result};

} // namespace SVRerangeDialog
