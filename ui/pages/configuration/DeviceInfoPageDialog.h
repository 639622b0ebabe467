// The dialog template of the device information page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace DeviceInfoDialog {

enum ItemId { Group = 272, RevisionsGroup = 1007 };

constexpr ItemRow Manufacturer{.label = 290, .value = 291};
constexpr ItemRow Distributor{.label = 293, .value = 295};
constexpr ItemRow Tag{.label = 204, .icon = 203, .value = 180};
constexpr ItemRow Descriptor{.label = 302, .icon = 313, .value = 181};
constexpr ItemRow Message{.label = 206, .icon = 214, .value = 213};
constexpr ItemRow Date{.label = 316, .icon = 314, .value = 305};
constexpr ItemRow DeviceId{.label = 301, .value = 296};
constexpr ItemRow SerialNumber{.label = 298, .icon = 221, .value = 300};
constexpr ItemRow Signalling{.label = 211, .value = 224};
constexpr ItemRow WriteProtection{.label = 212, .value = 226};
constexpr ItemRow UniversalRevision{.label = 306, .value = 319};
constexpr ItemRow DeviceRevision{.label = 307, .value = 309};
constexpr ItemRow SoftwareRevision{.label = 310, .value = 312};
constexpr ItemRow HardwareRevision{.label = 230, .value = 232};

constexpr DialogItem Items[] = {
    Item::GroupBox(Group, u"Device Information", {8, 4, 242, 238}),
    Item::Label(Manufacturer.label, u"Manufacturer", {14, 24, 92, 8}),
    Item::Edit(Manufacturer.value, {120, 22, 120, 12}).With(ES_READONLY),
    Item::Label(Distributor.label, u"Distributor", {14, 44, 92, 8}),
    Item::Edit(Distributor.value, {120, 43, 120, 12}).With(ES_READONLY),
    Item::Label(Tag.label, u"Tag", {14, 65, 92, 8}),
    Item::Icon(Tag.icon, {107, 64, 21, 20}),
    Item::Edit(Tag.value, {120, 64, 120, 12}),
    Item::Label(Descriptor.label, u"Descriptor", {14, 87, 92, 8}),
    Item::Icon(Descriptor.icon, {107, 85, 21, 20}),
    Item::Edit(Descriptor.value, {120, 85, 120, 12}),
    Item::Label(Message.label, u"Message", {14, 108, 92, 8}),
    Item::Icon(Message.icon, {107, 106, 21, 20}),
    Item::Edit(Message.value, {120, 106, 120, 12}),
    Item::Label(Date.label, u"Date", {14, 129, 92, 8}),
    Item::Icon(Date.icon, {107, 127, 21, 20}),
    Item::Control(Date.value, WindowClass::DateTimePicker, {120, 127, 120, 12}, WS_TABSTOP),
    Item::Label(DeviceId.label, u"Device ID", {14, 151, 92, 8}),
    Item::Edit(DeviceId.value, {120, 148, 120, 12}).With(ES_READONLY),
    Item::Label(SerialNumber.label, u"PV Sensor Serial Number", {14, 171, 92, 8}),
    Item::Icon(SerialNumber.icon, {107, 169, 21, 20}),
    Item::Edit(SerialNumber.value, {120, 169, 120, 12}).With(ES_READONLY),
    Item::Label(Signalling.label, u"Physical Signalling Code", {14, 193, 92, 8}),
    Item::Edit(Signalling.value, {120, 191, 120, 12}).With(ES_READONLY),
    Item::Label(WriteProtection.label, u"Write Protect Mode", {14, 213, 92, 8}),
    Item::Edit(WriteProtection.value, {120, 211, 120, 12}).With(ES_READONLY),

    Item::GroupBox(RevisionsGroup, u"Revisions", {254, 4, 203, 107}),
    Item::Label(UniversalRevision.label, u"Universal Revision", {261, 24, 78, 8}),
    Item::Edit(UniversalRevision.value, {344, 22, 90, 12}).With(ES_READONLY),
    Item::Label(DeviceRevision.label, u"Field Device Revision", {261, 44, 78, 8}),
    Item::Edit(DeviceRevision.value, {344, 43, 90, 12}).With(ES_READONLY),
    Item::Label(SoftwareRevision.label, u"Software Revision", {261, 65, 78, 8}),
    Item::Edit(SoftwareRevision.value, {344, 64, 90, 12}).With(ES_READONLY),
    Item::Label(HardwareRevision.label, u"Hardware Revision", {261, 87, 78, 8}),
    Item::Edit(HardwareRevision.value, {344, 85, 90, 12}).With(ES_READONLY),
};
constexpr DialogTemplate Dialog{.id = 110, .size = {467, 256}, .items = Items};

constexpr Caption Captions[] = {
    {Group, u"DeviceInformation_GroupBox"},
    {RevisionsGroup, u"Revisions_GroupBox"},
};

} // namespace DeviceInfoDialog
