// The dialog template of the PV rerange.
#pragma once

#include "ui/pages/DevicePage.h"

namespace PVRerangeDialog {

enum ItemId {
    Advice = 292,
    AffectsCalibration = 311,
    Group = 315,
    Obstacle = 320,
    Pressure = 326,
    /// The instruction, the progress or the result.
    Message = 327,
};

constexpr ItemRow PointChoice{.label = 321, .value = 322};
constexpr ItemRow LowerPointAction{.label = 380, .value = 323};
constexpr ItemRow UpperPointAction{.label = 381, .value = 325};

constexpr DialogItem Items[] = {
    Item::Text(Advice, u"", {69, 16, 260, 11}),
    Item::GroupBox(Group, u"", {32, 31, 340, 51}),
    Item::Text(AffectsCalibration, u"", {69, 54, 290, 18}),
    Item::Text(Obstacle, u"", {69, 54, 290, 18}).Hidden(),
    Item::Text(Message, u"", {69, 54, 290, 18}).Hidden(),
    Item::Text(Pressure, u"", {69, 43, 290, 10}).Hidden(),
    Item::Label(PointChoice.label, u"", {38, 59, 71, 12}).Hidden(),
    Item::DropDownList(PointChoice.value, {115, 58, 107, 60}).Hidden(),
    Item::Label(LowerPointAction.label, u"", {38, 59, 71, 12}).Hidden(),
    Item::DropDownList(LowerPointAction.value, {115, 58, 107, 60}).Hidden(),
    Item::Label(UpperPointAction.label, u"", {38, 59, 71, 12}).Hidden(),
    Item::DropDownList(UpperPointAction.value, {115, 58, 107, 60}).Hidden(),
};
constexpr DialogTemplate Dialog{.id = 1006, .size = {381, 99}, .items = Items};

constexpr int StepItems[] = {Advice, AffectsCalibration, Obstacle, Message, Pressure};

} // namespace PVRerangeDialog
