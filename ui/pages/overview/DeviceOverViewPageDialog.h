// The dialog template of the overview page.
#pragma once

#include "ui/pages/ParameterPage.h"
#include "ui/pages/overview/LinearGauge.h"

namespace OverviewDialog {

enum ItemId {
    HartGroup = 248,
    DeviceGroup = 247,
    PrimaryGroup = 246,
    ValueGroup = 245,
    PercentGroup = 244,
    VersionLabel = 218,
    /// Covers the firmware text for the revisions of the transmitter that have none.
    SoftwareVersion = 217,
    RangeGauge = 290,
    PercentGauge = 291,
    PercentText = 226,
};

constexpr ItemRow Tag{.label = 204, .icon = 320, .value = 180};
constexpr ItemRow Descriptor{.label = 205, .icon = 321, .value = 211};
constexpr ItemRow Message{.label = 206, .icon = 322, .value = 213};
constexpr ItemRow PollingAddress{.label = 207, .icon = 323, .value = 215};
constexpr ItemRow Date{.label = 209, .icon = 312, .value = 208};
constexpr ItemRow Firmware{.value = 295};
constexpr ItemRow DeviceId{.label = 201, .value = 202};
constexpr ItemRow LoopCurrent{.label = 233, .icon = 299, .value = 232, .unit = 241};
constexpr ItemRow LowerRangeValue{.label = 236, .icon = 324, .value = 235, .unit = 242};
constexpr ItemRow UpperRangeValue{.label = 239, .icon = 325, .value = 238, .unit = 243};
constexpr ItemRow PrimaryValue{.value = 223, .unit = 225};

constexpr DialogItem Items[] = {
    Item::GroupBox(HartGroup, u"HART", {8, 4, 217, 92}),
    Item::Label(Tag.label, u"Tag", {20, 20, 64, 8}),
    Item::Icon(Tag.icon, {86, 18, 21, 20}),
    Item::Edit(Tag.value, {98, 18, 120, 14}),
    Item::Label(Descriptor.label, u"Descriptor", {20, 39, 64, 8}),
    Item::Icon(Descriptor.icon, {86, 37, 21, 20}),
    Item::Edit(Descriptor.value, {98, 37, 120, 14}),
    Item::Label(Message.label, u"Message", {20, 56, 64, 8}),
    Item::Icon(Message.icon, {86, 55, 21, 20}),
    Item::Edit(Message.value, {98, 55, 120, 14}),
    Item::Label(PollingAddress.label, u"Polling Address", {20, 76, 64, 8}),
    Item::Icon(PollingAddress.icon, {86, 74, 21, 20}),
    Item::Edit(PollingAddress.value, {98, 74, 120, 14}),

    Item::GroupBox(DeviceGroup, u"Device Information", {229, 4, 230, 92}),
    Item::Label(Date.label, u"Date of Last Calibration", {231, 20, 84, 8}).With(SS_NOTIFY),
    Item::Icon(Date.icon, {316, 18, 21, 20}),
    Item::Edit(Date.value, {328, 18, 90, 14}),
    Item::Label(VersionLabel, u"Device Software Version", {231, 39, 84, 8}).With(SS_NOTIFY),
    Item::Edit(SoftwareVersion, {328, 37, 90, 14}).With(ES_READONLY),
    Item::Edit(Firmware.value, {328, 37, 90, 14}),
    Item::Label(DeviceId.label, u"Device ID", {231, 57, 84, 8}),
    Item::Edit(DeviceId.value, {328, 55, 90, 14}),

    Item::GroupBox(PrimaryGroup, u"PV", {8, 97, 451, 152}),
    Item::GroupBox(ValueGroup, u"Value", {13, 107, 116, 135}),
    Item::Label(PrimaryValue.value, {}, {14, 164, 50, 8}),
    Item::Label(PrimaryValue.unit, {}, {14, 175, 50, 20}),
    Item::Hosted(RangeGauge, CreateLinearGauge, {65, 117, 62, 117}),
    Item::GroupBox(PercentGroup, u"PV as % of Span", {133, 107, 116, 135}),
    Item::Label(PercentText, {}, {135, 164, 47, 8}),
    Item::Hosted(PercentGauge, CreateLinearGauge, {183, 117, 62, 117}),
    Item::Label(LoopCurrent.label, u"PV Analog Output", {251, 122, 64, 8}),
    Item::Icon(LoopCurrent.icon, {316, 120, 21, 20}),
    Item::Edit(LoopCurrent.value, {328, 119, 90, 14}).With(ES_READONLY),
    Item::Text(LoopCurrent.unit, u"mA", {420, 122, 38, 8}),
    Item::Label(LowerRangeValue.label, u"PV LRV", {251, 141, 64, 8}),
    Item::Icon(LowerRangeValue.icon, {316, 138, 21, 20}),
    Item::Edit(LowerRangeValue.value, {328, 137, 90, 14}),
    Item::Text(LowerRangeValue.unit, u"", {420, 140, 38, 16}),
    Item::Label(UpperRangeValue.label, u"PV URV", {251, 158, 64, 8}),
    Item::Icon(UpperRangeValue.icon, {316, 156, 21, 20}),
    Item::Edit(UpperRangeValue.value, {328, 155, 90, 14}),
    Item::Text(UpperRangeValue.unit, u"", {420, 158, 38, 16}),
};
constexpr DialogTemplate Dialog{.id = 122, .size = {467, 259}, .items = Items};

constexpr Caption Captions[] = {
    {HartGroup, u"HART_GroupBox"},
    {DeviceGroup, u"DeviceInformation_GroupBox"},
    {PrimaryGroup, u"PV_GroupBox"},
    {ValueGroup, u"Value_GroupBox", u"LastRead_Value"},
    {PercentGroup, u"PV_Percent_GroupBox", u"LastRead_Percent"},
    {LoopCurrent.label, u"pv_analog_value", u"LastRead_LoopCurrent"},
    {VersionLabel, u"Firmware_Version"},
};

} // namespace OverviewDialog
