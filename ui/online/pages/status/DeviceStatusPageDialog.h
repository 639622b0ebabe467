// The dialog template of the device status page, and the bit that each indicator shows.
#pragma once

#include "platform/windows/DialogTemplate.h"
#include "ui/online/pages/status/StatusLights.h"

#include <array>

namespace DeviceStatusDialog {

using enum ViewState;

enum ItemId { Group = 1009, ErrorReasonLabel = 377, ErrorReason = 339 };

/// The left column, from the top.
constexpr std::array<StatusLight, 8> Status0 = {{
    {0x80, DeviceFailure, 322, 321, u"IDC_DIAG_LABEL"},
    {0x40, DeviceFailure, 330, 323, u"IDC_REINIT_LABEL"},
    {0x10, DeviceFailure, 331, 324, u"IDC_DEVBUSY_LABEL"},
    {0x08, DeviceFailure, 332, 325, u"IDC_OFFLINEMODE_LABEL"},
    {0x04, DeviceWarning, 333, 326, u"IDC_CALIBMODE_LABEL"},
    {0x02, DeviceWarning, 334, 327, u"IDC_LOCALMODE_LABEL"},
    {0x20, DeviceFailure, 335, 328, u"IDC_STAT1ERR_LABEL"},
    {0x01, DeviceFailure, 336, 329, u"IDC_STAT2ERR_LABEL"},
}};

/// The right column.
constexpr std::array<StatusLight, 8> Status1 = {{
    {0x20, DeviceFailure, 356, 355, u"IDC_RANGE1ERR_LABEL"},
    {0x40, DeviceFailure, 358, 357, u"IDC_RANGE2ERR_LABEL"},
    {0x80, DeviceFailure, 362, 359, u"IDC_RANGE3ERR_LABEL"},
    {0x01, DeviceFailure, 363, 360, u"IDC_RANGE4ERR_LABEL"},
    {0x10, DeviceFailure, 364, 361, u"IDC_ANALOGSAT_LABEL"},
    {0x08, DeviceWarning, 368, 365, u"IDC_CURRENTFIX_LABEL"},
    {0x04, DeviceFailure, 369, 366, u"IDC_COMMERR_LABEL"},
    {0x02, DeviceWarning, 370, 367, u"IDC_EEPROGERR_LABEL"},
}};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Device Status", {8, 4, 318, 256}),
    Item::Icon(Status0[0].icon, {21, 26, 20, 20}),
    Item::Text(Status0[0].label, u"Diagnostic Error", {43, 27, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[1].icon, {21, 48, 20, 20}),
    Item::Text(Status0[1].label, u"Re-Init Needed", {43, 49, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[2].icon, {21, 70, 20, 20}),
    Item::Text(Status0[2].label, u"Device Busy", {43, 71, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[3].icon, {21, 92, 20, 20}),
    Item::Text(Status0[3].label, u"Offline Mode", {43, 93, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[4].icon, {21, 114, 20, 20}),
    Item::Text(Status0[4].label, u"Calibrate Mode", {43, 115, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[5].icon, {21, 136, 20, 20}),
    Item::Text(Status0[5].label, u"Local Mode", {43, 137, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[6].icon, {21, 158, 20, 20}),
    Item::Text(Status0[6].label, u"Status 1 Map Error", {43, 159, 80, 8}).With(SS_NOTIFY),
    Item::Icon(Status0[7].icon, {21, 180, 20, 20}),
    Item::Text(Status0[7].label, u"Status 2 Map Error", {43, 181, 80, 8}).With(SS_NOTIFY),
    Item::Control(IDC_STATIC, WindowClass::Static, {130, 27, 1, 164}, SS_BLACKFRAME),
    Item::Icon(Status1[0].icon, {160, 26, 20, 20}),
    Item::Text(Status1[0].label, u"Input 1 Range Error", {182, 27, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[1].icon, {160, 48, 20, 20}),
    Item::Text(Status1[1].label, u"Input 2 Range Error", {182, 49, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[2].icon, {160, 70, 20, 20}),
    Item::Text(Status1[2].label, u"Input 3 Range Error", {182, 71, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[3].icon, {160, 92, 20, 20}),
    Item::Text(Status1[3].label, u"Input 4 Range Error", {182, 93, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[4].icon, {160, 114, 20, 20}),
    Item::Text(Status1[4].label, u"Analog Output Saturated", {182, 115, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[5].icon, {160, 136, 20, 20}),
    Item::Text(Status1[5].label, u"Output Current Fixed", {182, 137, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[6].icon, {160, 158, 20, 20}),
    Item::Text(Status1[6].label, u"Communications Error", {182, 159, 110, 8}).With(SS_NOTIFY),
    Item::Icon(Status1[7].icon, {160, 180, 20, 20}),
    Item::Text(Status1[7].label, u"EE Programming Busy", {182, 181, 110, 8}).With(SS_NOTIFY),
    Item::Text(ErrorReasonLabel, u"Error Reason", {43, 231, 48, 8}),
    Item::Edit(ErrorReason, {93, 228, 202, 14}).With(ES_READONLY),
};
constexpr DialogTemplate Dialog{.id = 119, .size = {343, 272}, .items = Items};

} // namespace DeviceStatusDialog
