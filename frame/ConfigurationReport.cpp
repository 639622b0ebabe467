#include "frame/ConfigurationReport.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/StringUtilities.h"

#include <span>

namespace {

using namespace Transmitter;

constexpr ParameterId DeviceInformation[] = {
    tag,
    descriptor,
    message,
    modelcode,
    manufacturer_id,
    private_label_distributor,
    device_id,
    date,
    sensor_serial_number,
    physical_signaling_code,
    write_protect,
};
constexpr ParameterId ProcessVariables[] = {
    primary_value, primary_percent_range, secondary_value, sensor_temp_value, electr_temp_value, analog_value,
};
constexpr ParameterId MeasurementUnits[] = {primary_units, secondary_units};
constexpr ParameterId ProcessParameters[] = {
    primary_output_transfer_function,
    varPVUserSqrtValue,
    primary_eoff_value,
    primary_efac_value,
    primary_damping_value,
    primary_lower_range_value,
    primary_upper_range_value,
    primary_lower_range_limit,
    primary_upper_range_limit,
    primary_minimum_span,
    secondary_output_transfer_function,
    varSVUserSqrtValue,
    secondary_eoff_value,
    secondary_efac_value,
    temp_fail_code,
    external_zero_code,
    final_assembly_number,
};
constexpr ParameterId Output[] = {analog_alarm_code, polling_address, request_preambles};
constexpr ParameterId Revisions[] = {
    universal_revision, transmitter_revision, software_revision, hardware_revision, firmware_version_string,
};

struct Section {
    std::u16string_view title;
    std::span<const ParameterId> parameters;
};
constexpr Section Sections[] = {
    {u"Device Information", DeviceInformation},
    {u"Process Variables", ProcessVariables},
    {u"Measurement Units", MeasurementUnits},
    {u"Process Parameters", ProcessParameters},
    {u"Output", Output},
    {u"Revisions", Revisions},
};

std::u16string TextOfBits(const CBitEnumParameter& parameter) {
    std::u16string text;
    for (const CPossibleEnumValue& bit : parameter.GetPossibleValues())
        if ((parameter.GetValue() & bit.value) != 0)
            text += (text.empty() ? u"" : u", ") + GetLanguageSupport().GetText(bit.textKey);
    return text;
}

std::u16string ValueForPeople(const CPrimitiveParameter& parameter) {
    if (const auto* choice = dynamic_cast<const CEnumParameter*>(&parameter))
        return GetLanguageSupport().GetText(choice->GetCurrentEnumText());
    if (const auto* bits = dynamic_cast<const CBitEnumParameter*>(&parameter))
        return TextOfBits(*bits);
    return CStringUtilities::Trim(parameter.GetEngineeringValue());
}

} // namespace

std::vector<ReportLine> ReportConfiguration(const IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    std::vector<ReportLine> report;
    for (const Section& section : Sections)
        for (const ParameterId id : section.parameters) {
            const CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id);
            if (parameter.IsVisible())
                report.push_back({section.title, id, GetLanguageSupport().GetText(parameter.GetLabel()),
                                  ValueForPeople(parameter), parameter.GetUnitText(),
                                  parameter.IsRefreshing()});
        }
    return report;
}
