#include "dtm/DtmSpecific/LastReadings.h"

#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/SettingValues.h"

using namespace Transmitter;

namespace {
constexpr ParameterId Measurements[] = {primary_value, primary_percent_range, analog_value, secondary_value};

bool Agree(const CSettingValues& values, const CSettingValues& read, std::span<const ParameterId> settings) {
    return std::ranges::all_of(settings, [&](ParameterId id) { return values.Holds(id, read.Get(id)); });
}
} // namespace

void TakeMeasurements(CSettingValues& values, const CSettingValues& read) {
    const bool isPrimarySame = Agree(values, read, PrimarySetting);
    // A flow of the SV comes from the range.
    const bool isSecondarySame =
        Agree(values, read, SecondarySetting) &&
        Agree(values, read, {{primary_lower_range_value, primary_upper_range_value}});
    for (const ParameterId id : Measurements) {
        const bool isSame = id == secondary_value ? isSecondarySame : isPrimarySame;
        values.Set(id, isSame ? read.Get(id) : RawNoNumber);
    }
}

void DropReadingsOfOtherSettings(IVirtualMemory& dataSet) {
    if (dataSet.IsOnlineDataSet())
        return;
    const CSettingValues applied(dataSet);
    CSettingValues entered(dataSet, IVirtualMemory::Buffer::Edit);
    TakeMeasurements(entered, applied);
    for (const ParameterId limit :
         {primary_upper_range_limit, primary_lower_range_limit, primary_minimum_span})
        entered.Set(limit, Agree(entered, applied, {{primary_units}}) ? applied.Get(limit) : RawNoNumber);
    // Without their updaters: that of a sensor limit would open the range of a flow.
    dataSet.GetBuffer(IVirtualMemory::Buffer::Edit) = entered.Buffer();
}

void ForgetReadings(IVirtualMemory& configuration) {
    const CDataSetLock lock(configuration);
    for (const ParameterId id : Measurements)
        configuration.SetRawValue(id, RawNoNumber.data());
    configuration.GetBufferAdministration()->MarkModified();
}
