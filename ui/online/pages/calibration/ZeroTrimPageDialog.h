// The dialog template of the zero trim.
#pragma once

#include "platform/windows/DialogTemplate.h"

namespace ZeroTrimDialog {

enum ItemId { Advice = 292, Group = 299, Instruction = 313, InProgress = 319, Result = 320 };

constexpr DialogItem Items[] = {
    Item::Text(Advice, u"", {69, 16, 251, 12}),
    Item::GroupBox(Group, u"Zero Trim", {32, 31, 303, 38}),
    Item::Text(Instruction, u"", {69, 47, 260, 18}),
    Item::Text(InProgress, u"", {69, 47, 260, 18}).Hidden(),
    Item::Text(Result, u"", {69, 47, 260, 18}).Hidden(),
};
constexpr DialogTemplate Dialog{.id = 1004, .size = {351, 83}, .items = Items};

constexpr int StepItems[] = {Advice, Instruction, InProgress, Result};

} // namespace ZeroTrimDialog
