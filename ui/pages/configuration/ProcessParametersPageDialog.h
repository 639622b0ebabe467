// The dialog template of the process parameters page.
#pragma once

#include "ui/pages/ParameterPage.h"

#include <algorithm>
#include <array>

namespace ProcessParametersDialog {

enum ItemId { PrimaryNote = 300, SecondaryNote = 301 };

constexpr ItemRow PrimaryMode{.label = 266, .icon = 237, .value = 254};
constexpr ItemRow PrimaryCutoff{.label = 256, .icon = 235, .value = 252, .unit = 276};
constexpr ItemRow PrimaryOffset{.label = 284, .icon = 277, .value = 278, .unit = 279};
constexpr ItemRow PrimaryFlow{.label = 285, .icon = 280, .value = 281, .unit = 282};
constexpr ItemRow Damping{.label = 225, .icon = 233, .value = 253, .unit = 227};
constexpr ItemRow TemperatureFailure{.label = 263, .icon = 238, .value = 255};
constexpr ItemRow ExternalZero{.label = 264, .icon = 241, .value = 257};
constexpr ItemRow AssemblyNumber{.label = 259, .icon = 234, .value = 251};
constexpr ItemRow Display{.label = 246, .icon = 286, .value = 250};
constexpr ItemRow SecondaryMode{.label = 273, .icon = 275, .value = 258};
constexpr ItemRow SecondaryCutoff{.label = 267, .icon = 272, .value = 268, .unit = 269};
constexpr ItemRow SecondaryOffset{.label = 283, .icon = 270, .value = 248, .unit = 260};
constexpr ItemRow SecondaryFlow{.label = 245, .icon = 271, .value = 249, .unit = 265};

constexpr DialogItem PrimaryItems[] = {
    Item::Label(PrimaryMode.label, u"PV Mode", {14, 22, 106, 8}),
    Item::Icon(PrimaryMode.icon, {123, 21, 21, 20}),
    Item::DropDownList(PrimaryMode.value, {138, 21, 118, 106}),
    Item::Text(PrimaryNote, {}, {261, 19, 129, 21}),
    Item::Label(PrimaryCutoff.label, u"PV Square Root Cutoff", {14, 44, 106, 8}),
    Item::Icon(PrimaryCutoff.icon, {123, 41, 21, 20}),
    Item::Edit(PrimaryCutoff.value, {138, 41, 118, 12}),
    Item::Text(PrimaryCutoff.unit, u"%", {261, 44, 55, 9}),
    Item::Label(PrimaryOffset.label, u"PV Offset", {14, 62, 106, 8}),
    Item::Icon(PrimaryOffset.icon, {123, 60, 21, 20}),
    Item::Edit(PrimaryOffset.value, {138, 60, 118, 12}),
    Item::Text(PrimaryOffset.unit, u"", {261, 62, 55, 9}),
    Item::Label(PrimaryFlow.label, u"PV Flow URV", {14, 82, 106, 8}),
    Item::Icon(PrimaryFlow.icon, {123, 79, 21, 20}),
    Item::Edit(PrimaryFlow.value, {138, 79, 118, 12}),
    Item::Text(PrimaryFlow.unit, u"", {261, 82, 55, 9}),
    Item::Label(Damping.label, u"Damping", {14, 100, 106, 8}),
    Item::Icon(Damping.icon, {123, 98, 21, 20}),
    Item::DropDownList(Damping.value, {138, 98, 118, 106}),
    Item::Text(Damping.unit, u"seconds", {261, 100, 55, 9}),
    Item::Label(TemperatureFailure.label, u"Electronics Temperature Failure", {14, 119, 106, 8}),
    Item::Icon(TemperatureFailure.icon, {123, 117, 21, 20}),
    Item::DropDownList(TemperatureFailure.value, {138, 117, 118, 106}),
    Item::Label(ExternalZero.label, u"External Zero Pushbutton", {14, 138, 106, 8}),
    Item::Icon(ExternalZero.icon, {123, 137, 21, 20}),
    Item::DropDownList(ExternalZero.value, {138, 137, 118, 106}),
    Item::Label(AssemblyNumber.label, u"Final Assembly Number", {14, 157, 106, 8}),
    Item::Icon(AssemblyNumber.icon, {123, 156, 21, 20}),
    Item::Edit(AssemblyNumber.value, {138, 156, 118, 12}),
};

constexpr DialogItem DisplayItems[] = {
    Item::Label(Display.label, u"M1 Display", {14, 176, 106, 8}),
    Item::Icon(Display.icon, {123, 174, 21, 20}),
    Item::DropDownList(Display.value, {138, 174, 118, 106}),
};

constexpr DialogItem SecondaryItems[] = {
    Item::GroupBox(IDC_STATIC, {}, {8, 183, 396, 97}),
    Item::Label(SecondaryMode.label, u"SV Mode", {14, 199, 106, 8}),
    Item::Icon(SecondaryMode.icon, {123, 197, 21, 20}),
    Item::DropDownList(SecondaryMode.value, {138, 197, 118, 106}),
    Item::Text(SecondaryNote, {}, {261, 195, 129, 21}),
    Item::Label(SecondaryCutoff.label, u"SV Square Root Cutoff", {14, 218, 106, 8}),
    Item::Icon(SecondaryCutoff.icon, {123, 216, 21, 20}),
    Item::Edit(SecondaryCutoff.value, {138, 216, 118, 12}),
    Item::Text(SecondaryCutoff.unit, u"%", {261, 218, 55, 9}),
    Item::Label(SecondaryOffset.label, u"SV Offset", {14, 238, 106, 8}),
    Item::Icon(SecondaryOffset.icon, {123, 235, 21, 20}),
    Item::Edit(SecondaryOffset.value, {138, 235, 118, 12}),
    Item::Text(SecondaryOffset.unit, u"", {261, 238, 55, 9}),
    Item::Label(SecondaryFlow.label, u"SV Flow URV", {14, 256, 106, 8}),
    Item::Icon(SecondaryFlow.icon, {123, 254, 21, 20}),
    Item::Edit(SecondaryFlow.value, {138, 254, 118, 12}),
    Item::Text(SecondaryFlow.unit, u"", {261, 256, 55, 9}),
};

/// The upper group grows by the extra items, and the lower one moves down as far.
template <size_t ExtraCount>
constexpr auto Arrange(std::span<const DialogItem, ExtraCount> extraItems, LONG extraHeight) {
    std::array<DialogItem, 1 + std::size(PrimaryItems) + ExtraCount + std::size(SecondaryItems)> items;
    auto next = items.begin();
    *next++ = Item::GroupBox(IDC_STATIC, u"Process Parameters", {8, 4, 396, 179 + extraHeight});
    next = std::ranges::copy(PrimaryItems, next).out;
    next = std::ranges::copy(extraItems, next).out;
    for (DialogItem item : SecondaryItems) {
        item.rect.y += extraHeight;
        *next++ = item;
    }
    return items;
}

constexpr auto OfflineItems = Arrange(std::span<const DialogItem, 0>(), 0);
constexpr auto OnlineItems = Arrange(std::span(DisplayItems), 12);
constexpr DialogTemplate OfflineDialog{.id = 114, .size = {411, 287}, .items = OfflineItems};
constexpr DialogTemplate OnlineDialog{.id = 113, .size = {411, 299}, .items = OnlineItems};

constexpr Caption Captions[] = {
    {PrimaryNote, u"IDC_SQRT_WRN_MSG"},
    {SecondaryNote, u"IDC_SQRT_WRN_MSG"},
};

} // namespace ProcessParametersDialog
