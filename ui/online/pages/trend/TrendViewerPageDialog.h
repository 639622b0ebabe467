// The dialog of the trend page.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "platform/windows/DialogTemplate.h"
#include "ui/online/pages/trend/chart/LineChart.h"

namespace TrendDialog {

enum ItemId {
    ClearButton = 285,
    ExportButton = 286,
    RecordButton = 287,
    GraphValueList = 303,
    TrendGroup = 322,
    LeftAuto = 323,
    RightAuto = 326,
    GraphValueGroup = 343,
    LeftRangeGroup = 344,
    RightRangeGroup = 345,
    FrequencyGroup = 346,
    SecondsLabel = 347,
    RightToLabel = 348,
    LeftToLabel = 349,
    TimeBack = 352,
    TimeForward = 353,
    LeftAxisUp = 354,
    LeftAxisDown = 355,
    RightAxisDown = 356,
    RightAxisUp = 357,
    Chart = 358,
};

/// An edit, the parameter that it shows, and the mark of an entry that is refused.
struct Field {
    int edit;
    Transmitter::ParameterId parameter;
    int icon;
};

constexpr Field Frequency{332, Transmitter::Trend_Frequency, 359};
constexpr Field LeftFrom{324, Transmitter::Trend_LeftYFrom, 360};
constexpr Field LeftTo{325, Transmitter::Trend_LeftYTo, 361};
// Despite their names, these two parameters are the range of the right axis.
constexpr Field RightFrom{327, Transmitter::Trend_LeftXFrom, 362};
constexpr Field RightTo{328, Transmitter::Trend_LeftXTo, 363};

constexpr DialogItem Items[] = {
    Item::GroupBox(TrendGroup, u"Trending", {8, 4, 468, 268}),
    Item::Hosted(Chart, CreateLineChart, {30, 28, 420, 157}),

    Item::GroupBox(GraphValueGroup, u"Graph Values", {15, 203, 111, 62}),
    Item::Control(GraphValueList, WindowClass::ListView, {23, 214, 95, 45},
                  WS_TABSTOP | WS_BORDER | LVS_LIST),

    Item::GroupBox(LeftRangeGroup, u"Left Y Axis Range", {132, 203, 111, 41}),
    Item::CheckBox(LeftAuto, u"Auto", {146, 214, 44, 11}),
    Item::Icon(LeftFrom.icon, {135, 227, 11, 12}),
    Item::Edit(LeftFrom.edit, {146, 227, 36, 12}),
    Item::Text(LeftToLabel, u"to", {184, 229, 8, 9}),
    Item::Icon(LeftTo.icon, {192, 227, 11, 12}),
    Item::Edit(LeftTo.edit, {203, 227, 36, 12}),

    Item::GroupBox(RightRangeGroup, u"Right Y Axis Range", {251, 203, 111, 41}),
    Item::CheckBox(RightAuto, u"Auto", {265, 214, 44, 11}),
    Item::Icon(RightFrom.icon, {254, 227, 11, 12}),
    Item::Edit(RightFrom.edit, {265, 227, 36, 12}),
    Item::Text(RightToLabel, u"to", {303, 229, 8, 9}),
    Item::Icon(RightTo.icon, {311, 227, 11, 12}),
    Item::Edit(RightTo.edit, {322, 227, 36, 12}),

    Item::GroupBox(FrequencyGroup, u"Update Frequency", {370, 203, 100, 41}),
    Item::Icon(Frequency.icon, {374, 227, 11, 12}),
    Item::Edit(Frequency.edit, {385, 227, 41, 12}),
    Item::Text(SecondsLabel, u"Seconds", {430, 229, 38, 9}),

    Item::PushButton(RecordButton, u"Start Recording", {285, 250, 67, 15}),
    Item::PushButton(ClearButton, u"Clear", {359, 250, 52, 15}),
    Item::PushButton(ExportButton, u"Export", {418, 250, 52, 15}),

    Item::PushButton(TimeBack, {}, {30, 186, 13, 13}).With(BS_BITMAP),
    Item::PushButton(TimeForward, {}, {437, 186, 13, 13}).With(BS_BITMAP),
    Item::PushButton(LeftAxisUp, {}, {16, 28, 13, 13}).With(BS_BITMAP),
    Item::PushButton(LeftAxisDown, {}, {16, 172, 13, 13}).With(BS_BITMAP),
    Item::PushButton(RightAxisUp, {}, {451, 28, 13, 13}).With(BS_BITMAP),
    Item::PushButton(RightAxisDown, {}, {451, 172, 13, 13}).With(BS_BITMAP),
};

constexpr DialogTemplate Template{.id = 1008, .size = {491, 290}, .items = Items};

} // namespace TrendDialog
