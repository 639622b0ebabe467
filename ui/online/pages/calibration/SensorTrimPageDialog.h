// The dialog template of the lower and the upper sensor trim.
#pragma once

#include "ui/pages/DevicePage.h"

namespace SensorTrimDialog {

enum ItemId {
    MeasuredUnit = 205,
    Advice = 292,
    ApplyPressure = 301,
    AffectsCalibration = 312,
    Group = 317,
    PressNextToTrim = 335,
    TrimPointLabel = 337,
    RemovePressure = 340,
    PressNextWhenStable = 341,
    Obstacle = 342,
    InProgress = 343,
    Failure = 344,
    Measured = 346,
    Success = 349,
    MeasuredLabel = 382,
};

/// The label is the page's: the parameter's own would not say what to enter.
constexpr ItemRow TrimPoint{.icon = 345, .value = 338, .unit = 206};

constexpr DialogItem Items[] = {
    Item::Text(Advice, u"", {69, 16, 300, 12}),
    Item::GroupBox(Group, u"", {32, 31, 340, 51}),
    Item::Text(AffectsCalibration, u"", {69, 47, 290, 12}),
    Item::Text(ApplyPressure, u"", {69, 64, 290, 12}),
    Item::Label(MeasuredLabel, u"", {38, 47, 76, 12}).Hidden(),
    Item::Edit(Measured, {121, 45, 67, 12}).With(ES_READONLY | ES_RIGHT).Hidden(),
    Item::Text(MeasuredUnit, u"", {194, 47, 55, 9}).Hidden(),
    Item::Text(PressNextWhenStable, u"", {69, 64, 290, 12}).Hidden(),
    Item::Text(TrimPointLabel, u"", {69, 47, 115, 12}).Hidden(),
    Item::Icon(TrimPoint.icon, {185, 44, 21, 20}).Hidden(),
    Item::Edit(TrimPoint.value, {200, 45, 67, 12}).Hidden(),
    Item::Text(TrimPoint.unit, u"", {273, 47, 55, 9}).Hidden(),
    Item::Text(PressNextToTrim, u"", {69, 64, 290, 12}).Hidden(),
    Item::Text(InProgress, u"", {69, 47, 290, 12}).Hidden(),
    Item::Text(Success, u"", {69, 47, 290, 12}).Hidden(),
    Item::Text(RemovePressure, u"", {69, 64, 290, 12}).Hidden(),
    Item::Text(Failure, u"", {69, 47, 290, 26}).Hidden(),
    Item::Text(Obstacle, u"", {69, 47, 290, 26}).Hidden(),
};
constexpr DialogTemplate Dialog{.id = 1003, .size = {381, 106}, .items = Items};

constexpr int StepItems[] = {Advice,       AffectsCalibration,  ApplyPressure,  MeasuredLabel,   Measured,
                             MeasuredUnit, PressNextWhenStable, TrimPointLabel, PressNextToTrim, InProgress,
                             Success,      RemovePressure,      Failure,        Obstacle};

} // namespace SensorTrimDialog
