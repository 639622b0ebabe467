#include "ui/online/pages/status/DeviceStatusPage.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/WindowFunctions.h"
#include "ui/framework/IUIController.h"
#include "ui/online/pages/status/DeviceStatusPageDialog.h"

#include <bit>
#include <ranges>

using namespace DeviceStatusDialog;

namespace {
struct ReasonByte {
    Transmitter::ParameterId parameter;
    std::u16string_view keyPrefix;
    uint8_t bitsWithText = 0xFF;
};

constexpr ReasonByte ReasonBytes[] = {
    {Transmitter::xmtr_specific_status_2, u"xmtr_specific_status_2_"},
    {Transmitter::xmtr_specific_status_3, u"xmtr_specific_status_3_"},
    {Transmitter::xmtr_specific_status_4, u"xmtr_specific_status_4_"},
    {Transmitter::xmtr_specific_status_5, u"xmtr_specific_status_5_"},
    {Transmitter::xmtr_specific_status_6, u"xmtr_specific_status_6_"},
    {Transmitter::xmtr_specific_status_7, u"xmtr_specific_status_7_", 0xFC},
};
} // namespace

CDeviceStatusPage::CDeviceStatusPage(const PageContext& context)
    : CDevicePage(context, Dialog) {}

void CDeviceStatusPage::BindControls() {
    // Controls without windows: they put the bytes on the list of what the edit model reads.
    Bind(Transmitter::xmtr_specific_status_0, {});
    Bind(Transmitter::xmtr_specific_status_1, {});
    for (const ReasonByte& byte : ReasonBytes)
        Bind(byte.parameter, {});

    SetCaption(Group, u"IDC_DEVICESTATUS_GROUP");
    SetCaption(ErrorReasonLabel, u"IDC_ERREASON_LABEL");
    for (const std::span<const StatusLight> lights : {Status0, Status1})
        for (const StatusLight& light : lights)
            SetCaption(light.label, light.captionKey);
    UpdateStatus();
}

void CDeviceStatusPage::UpdateStatus() {
    m_severity = WorseOf(
        ShowStatusLights(Handle(), Status0, KnownStatus(Describe(Transmitter::xmtr_specific_status_0))),
        ShowStatusLights(Handle(), Status1, KnownStatus(Describe(Transmitter::xmtr_specific_status_1))));
    GetUIController()->ViewStateChanged(View::DeviceStatus);
    ShowErrorReason();
}

/// The reason is the highest bit of the last byte that has one.
void CDeviceStatusPage::ShowErrorReason() const {
    for (const ReasonByte& byte : std::views::reverse(ReasonBytes)) {
        const std::optional<uint8_t> status = KnownStatus(Describe(byte.parameter));
        if (!status) {
            SetWindowText(DlgItem(ErrorReason), NotAvailableText());
            return;
        }
        if (const unsigned bit = std::bit_floor(unsigned{*status} & byte.bitsWithText))
            return SetCaption(ErrorReason, std::u16string(byte.keyPrefix) +
                                               CConversions::uint_to_string(bit) + u"_BitEnumDescr");
    }
    SetWindowText(DlgItem(ErrorReason), {});
}
