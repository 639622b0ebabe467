// The dialog template of the HART status page, and the bit that each indicator shows.
#pragma once

#include "platform/windows/DialogTemplate.h"
#include "ui/online/pages/status/StatusLights.h"

#include <array>

namespace HartStatusDialog {

using enum ViewState;

enum ItemId { FieldDeviceGroup = 301, OutputsGroup = 302, OutputsDivider = 306, ResetButton = 285 };

constexpr std::u16string_view OutputToolTip = u"TOOLTIP_ANALOG_SATURATED_FIXED";

/// The status byte of every reply. "More status available" has no indicator.
constexpr std::array<StatusLight, 7> FieldDevice = {{
    {0x01, DeviceFailure, 377, 373, u"IDC_PVOUTLIMIT_LABEL", u"TOOLTIP_PVOUTLIMIT_LABEL"},
    {0x02, DeviceFailure, 378, 374, u"IDC_NONPVOUTLIMIT_LABEL", u"TOOLTIP_NONPVOUTLIMIT_LABEL"},
    {0x04, DeviceFailure, 379, 375, u"IDC_ANAOUTPUTSAT_LABEL", u"TOOLTIP_ANAOUTPUTSAT_LABEL"},
    {0x08, DeviceWarning, 380, 376, u"IDC_ANAOUTPUTFIX_LABEL", u"TOOLTIP_ANAOUTPUTFIX_LABEL"},
    {0x20, DeviceFailure, 383, 381, u"IDC_COLDSTART_LABEL", u"TOOLTIP_COLDSTART_LABEL"},
    {0x40, DeviceWarning, 384, 303, u"IDC_CONFIGCHANGE_LABEL", u"TOOLTIP_CONFIGCHANGE_LABEL"},
    {0x80, DeviceFailure, 386, 385, u"IDC_FIELDMALFUN_LABEL", u"TOOLTIP_FIELDMALFUN_LABEL"},
}};

/// The analog outputs: loop current, SV, TV and QV.
constexpr std::array<StatusLight, 4> Saturated = {{
    {0x01, DeviceFailure, 341, 342, u"IDC_maACTIVERANGE_LABEL", OutputToolTip},
    {0x02, DeviceFailure, 343, 344, u"IDC_SVACTIVERANGE_LABEL", OutputToolTip},
    {0x04, DeviceFailure, 345, 346, u"IDC_TVACTIVERANGE_LABEL", OutputToolTip},
    {0x08, DeviceFailure, 347, 348, u"IDC_QVACTIVERANGE_LABEL", OutputToolTip},
}};

/// The same outputs.
constexpr std::array<StatusLight, 4> Fixed = {{
    {0x01, DeviceWarning, 350, 349, u"IDC_maACTIVE_LABEL", OutputToolTip, u"IDC_maFix_LABEL"},
    {0x02, DeviceWarning, 351, 354, u"IDC_SVACTIVE_LABEL", OutputToolTip, u"IDC_SVFix_LABEL"},
    {0x04, DeviceWarning, 352, 371, u"IDC_TVACTIVE_LABEL", OutputToolTip, u"IDC_TVFix_LABEL"},
    {0x08, DeviceWarning, 353, 372, u"IDC_QVACTIVE_LABEL", OutputToolTip, u"IDC_QVFix_LABEL"},
}};

constexpr DialogItem Items[] = {
    Item::GroupBox(FieldDeviceGroup, u"Field Device Status", {8, 4, 160, 241}),
    Item::Icon(FieldDevice[0].icon, {25, 21, 20, 20}),
    Item::Text(FieldDevice[0].label, u"Primary Value Out Of Limits", {47, 22, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[1].icon, {25, 45, 20, 20}),
    Item::Text(FieldDevice[1].label, u"Non-Primary Value Out Of Limits", {47, 46, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[2].icon, {25, 68, 20, 20}),
    Item::Text(FieldDevice[2].label, u"Analog Output Saturated ", {47, 69, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[3].icon, {25, 91, 20, 20}),
    Item::Text(FieldDevice[3].label, u"Analog Output Fixed", {47, 92, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[4].icon, {25, 115, 20, 20}),
    Item::Text(FieldDevice[4].label, u"Cold Start", {47, 116, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[5].icon, {25, 138, 20, 20}),
    Item::Text(FieldDevice[5].label, u"Configuration Changed", {47, 139, 116, 8}).With(SS_NOTIFY),
    Item::Icon(FieldDevice[6].icon, {25, 162, 20, 20}),
    Item::Text(FieldDevice[6].label, u"Field Device Malfunction", {47, 163, 116, 8}).With(SS_NOTIFY),
    Item::PushButton(ResetButton, u"Reset Configuration Changed Flag", {25, 200, 124, 16}),
    Item::GroupBox(OutputsGroup, u"HART Status", {172, 4, 149, 241}),
    Item::Icon(Saturated[0].icon, {185, 21, 20, 20}),
    Item::Text(Saturated[0].label, u"mA is in active range.", {207, 22, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Saturated[1].icon, {185, 45, 20, 20}),
    Item::Text(Saturated[1].label, u"SV is in active range.", {207, 46, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Saturated[2].icon, {185, 68, 20, 20}),
    Item::Text(Saturated[2].label, u"TV is in active range.", {207, 69, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Saturated[3].icon, {185, 91, 20, 20}),
    Item::Text(Saturated[3].label, u"QV is in active range.", {207, 92, 108, 8}).With(SS_NOTIFY),
    Item::Control(OutputsDivider, WindowClass::Static, {185, 120, 123, 1}, SS_BLACKFRAME),
    Item::Icon(Fixed[0].icon, {185, 138, 20, 20}),
    Item::Text(Fixed[0].label, u"mA is active.", {207, 139, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Fixed[1].icon, {185, 162, 20, 20}),
    Item::Text(Fixed[1].label, u"SV is active.", {207, 163, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Fixed[2].icon, {185, 186, 20, 20}),
    Item::Text(Fixed[2].label, u"TV is active.", {207, 187, 108, 8}).With(SS_NOTIFY),
    Item::Icon(Fixed[3].icon, {185, 210, 20, 20}),
    Item::Text(Fixed[3].label, u"QV is active.", {207, 211, 108, 8}).With(SS_NOTIFY),
};
constexpr DialogTemplate Dialog{.id = 110, .size = {336, 260}, .items = Items};

} // namespace HartStatusDialog
