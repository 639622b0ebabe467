// The dialog template of the scaled D/A trim.
#pragma once

#include "ui/pages/DevicePage.h"

namespace ScaledDacDialog {

enum ItemId {
    IntroductionGroup = 324,
    StepGroup = 335,
    Heading = 292,
    IntroductionTop = 310,
    IntroductionMiddle = 288,
    IntroductionBottom = 289,
    ConnectMeter = 332,
    Setting4mA = 323,
    Done4mA = 325,
    InProgress = 328,
    Setting20mA = 329,
    Done20mA = 330,
    Result = 331,
};

constexpr ItemRow LowValue{.label = 320, .icon = 333, .value = 322};
constexpr ItemRow HighValue{.label = 321, .icon = 294, .value = 248};
constexpr ItemRow MeterValue{.label = 326, .icon = 337, .value = 327};

constexpr DialogItem Items[] = {
    Item::GroupBox(IntroductionGroup, u"Scaled DAC Trim", {32, 31, 330, 141}),
    Item::GroupBox(StepGroup, u"Scaled DAC Trim", {32, 31, 330, 65}).Hidden(),
    Item::Text(Heading, u"Warning:  Loop should be removed from automatic control.", {69, 16, 286, 12}),
    Item::Text(IntroductionTop, u"", {69, 50, 286, 32}),
    Item::Text(IntroductionMiddle, u"", {69, 88, 286, 32}),
    Item::Text(IntroductionBottom, u"", {69, 126, 286, 32}),
    Item::Label(LowValue.label, u"Set low output value", {37, 51, 92, 8}).Hidden(),
    Item::Icon(LowValue.icon, {133, 50, 21, 20}).Hidden(),
    Item::Edit(LowValue.value, {148, 48, 118, 14}).Hidden(),
    Item::Label(HighValue.label, u"Set high output value", {37, 71, 92, 8}).Hidden(),
    Item::Icon(HighValue.icon, {133, 70, 21, 20}).Hidden(),
    Item::Edit(HighValue.value, {148, 68, 118, 14}).Hidden(),
    Item::Label(MeterValue.label, u"Enter meter value", {37, 61, 92, 8}).Hidden(),
    Item::Icon(MeterValue.icon, {133, 60, 21, 20}).Hidden(),
    Item::Edit(MeterValue.value, {148, 58, 118, 14}).Hidden(),
    Item::Text(ConnectMeter, u"Connect reference meter.", {69, 55, 286, 34}).Hidden(),
    Item::Text(Setting4mA, u"Setting field device output 4mA.", {69, 55, 286, 10}).Hidden(),
    Item::Text(Done4mA, u"Setting field device output 4mA Done.", {69, 68, 286, 20}).Hidden(),
    Item::Text(InProgress, u"Calibration in progress...,please wait", {69, 55, 286, 20}).Hidden(),
    Item::Text(Setting20mA, u"Setting field device output 20mA.", {69, 55, 286, 10}).Hidden(),
    Item::Text(Done20mA, u"Setting field device output 20mA Done.", {69, 68, 286, 20}).Hidden(),
    Item::Text(Result, u"", {69, 55, 286, 34}).Hidden(),
};
constexpr DialogTemplate Dialog{.id = 101, .size = {376, 193}, .items = Items};

} // namespace ScaledDacDialog
