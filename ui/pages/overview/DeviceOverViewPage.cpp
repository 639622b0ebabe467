#include "ui/pages/overview/DeviceOverViewPage.h"

#include "platform/text/Format.h"
#include "platform/windows/controls/Edit.h"
#include "ui/framework/controls/fields/EditField.h"
#include "ui/pages/ValueFormats.h"
#include "ui/pages/overview/DeviceOverViewPageDialog.h"
#include "ui/pages/overview/GaugeReading.h"

#include <cmath>
#include <limits>

using namespace OverviewDialog;

CDeviceOverViewPage::CDeviceOverViewPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions, DuringTrend::Refresh) {}

void CDeviceOverViewPage::BindParameters() {
    m_rangeGauge = GetDlgControl<IGauge>(Handle(), RangeGauge);
    m_percentGauge = GetDlgControl<IGauge>(Handle(), PercentGauge);
    if (m_percentGauge)
        m_percentGauge->SetScale(0, 100);

    ItemRow dateRow = Date;
    if (IsOnlineControl()) {
        CEdit(DlgItem(Date.value)).SetReadOnly(true);
        // The label keeps the text of the template.
        dateRow.label = 0;
    }

    Bind(Transmitter::tag, Tag).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::descriptor, Descriptor).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::message, Message).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::polling_address, PollingAddress);
    auto& date = Bind(Transmitter::date, dateRow);
    date.SetValueFormat(ValueFormats::ShortDate);
    date.SetEntryFormat(ValueFormats::YearMonthDay, u"DATEPARAMETER_INVALID_DATE_FORMAT");
    Bind(Transmitter::firmware_version_string, Firmware);
    Bind(Transmitter::device_id, DeviceId);
    BindLoopCurrent(LoopCurrent);
    Bind(Transmitter::primary_lower_range_value, LowerRangeValue);
    Bind(Transmitter::primary_upper_range_value, UpperRangeValue);
    Bind(Transmitter::primary_value, PrimaryValue).SetValueFormat(ValueFormats::Measurement);

    SetToolTip(DlgItem(Date.label), GetText(u"date_help"));
}

void CDeviceOverViewPage::ApplyRules() {
    ShowVersion();
    ShowGauges();
}

void CDeviceOverViewPage::ShowVersion() {
    SetToolTip(DlgItem(VersionLabel), GetText(u"TOOLTIP_FIRMWARE_VERSION_STRING_HELP"));

    const bool hasFirmwareText = ValueOf(Transmitter::transmitter_revision) == RevisionWithFirmwareText;
    ShowItem(SoftwareVersion, !hasFirmwareText);
    // Keeps the Tab key out of the field while it is covered.
    EnableWindow(DlgItem(Firmware.value), hasFirmwareText);
    if (hasFirmwareText)
        return;
    SetTextUnlessEdited(DlgItem(SoftwareVersion), VersionNumber(ValueOf(Transmitter::hardware_revision),
                                                                ValueOf(Transmitter::software_revision)));
}

std::u16string CDeviceOverViewPage::ValueOnScale(bool isFlow) const {
    const std::u16string unit =
        Describe(isFlow ? Transmitter::primary_efac_value : Transmitter::primary_lower_range_value).GetUnit();
    const IParameterDescription& measured = Describe(Transmitter::primary_value);
    return measured.IsAvailable() && measured.GetUnit() == unit ? measured.GetValue()
                                                                : std::u16string(NoNumber);
}

void CDeviceOverViewPage::ShowGauges() const {
    const auto number = [this](ParameterId parameter) { return NumberOrZero(ValueOf(parameter)); };
    const bool isFlow = !IsLinear(Transmitter::primary_output_transfer_function);
    // A failed sensor sends no number. The gauges then have no pointer.
    constexpr double none = std::numeric_limits<double>::quiet_NaN();
    const Measurement measurement{
        .value = ToNumber(ValueOnScale(isFlow)).value_or(none),
        .lowerRangeValue = number(Transmitter::primary_lower_range_value),
        .upperRangeValue = number(Transmitter::primary_upper_range_value),
        .isFlow = isFlow,
        .fullFlow = number(Transmitter::primary_efac_value),
    };
    const GaugeReading reading = ToGaugeReading(measurement);

    if (m_rangeGauge) {
        m_rangeGauge->SetScale(reading.lowerEnd, reading.upperEnd);
        m_rangeGauge->SetPosition(measurement.value);
    }
    // Offline it is the one that was read, as in the report.
    double percent = IsOnlineControl() ? reading.percent
                                       : ToNumber(ValueOf(Transmitter::primary_percent_range)).value_or(none);
    const auto isEdited = [this](ParameterId id) {
        const auto* field = dynamic_cast<const CFieldControl*>(FindControlByTag(TagOf(id)));
        return field && field->IsModified();
    };
    if (!isFlow && (isEdited(Transmitter::primary_lower_range_value) ||
                    isEdited(Transmitter::primary_upper_range_value)))
        percent = none; // the transmitter still has another range
    if (m_percentGauge)
        m_percentGauge->SetPosition(percent);
    if (std::abs(percent) < 0.005)
        percent = 0; // not "-0.00%"
    SetWindowText(DlgItem(PercentText),
                  std::isnan(percent) ? std::u16string(NoNumber) : FormatText(u"%.2f%%", {percent}));
}
