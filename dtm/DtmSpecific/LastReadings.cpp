/*
 * Keeps a reading only while the settings it depends on agree, and otherwise puts NaN in its
 * place. The first TakeMeasurements decides this on copies of the values; the configuration
 * overload then stores the four measurements one by one, whereas DropReadingsOfOtherSettings
 * compares edited with applied values and replaces the whole edit buffer.
 */
#include "dtm/DtmSpecific/LastReadings.h"

#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/SettingValues.h"

using namespace Transmitter;

namespace {
constexpr ParameterId Measurements[] = {primary_value, primary_percent_range, analog_value, secondary_value};

bool Agree(const CSettingValues& values, const CSettingValues& read, std::span<const ParameterId> settings) {
    return std::ranges::all_of(settings, [&](ParameterId id) { return values.Agrees(id, read); });
}
} // namespace

void TakeMeasurements(CSettingValues& values, const CSettingValues& read) {
    const bool isLoopSame = Agree(values, read, PrimarySetting);
    // A pressure is the same in any range, and a flow comes from it.
    const auto isSame = [&](const OutputRow& output, std::span<const ParameterId> setting) {
        // For a linear output three settings decide; a change outside them, such as another range,
        // keeps primary_value but turns primary_percent_range and analog_value into NaN. A flow
        // needs the whole primary setting to agree, even on the secondary output.
        return values.Get(output.transferFunction)[0] == Linear
                   ? Agree(values, read, {{output.transferFunction, output.units, output.offset}})
                   : isLoopSame && Agree(values, read, setting);
    };
    const auto take = [&](ParameterId id, bool same) { values.Set(id, same ? read.Get(id) : RawNoNumber); };
    take(primary_percent_range, isLoopSame);
    take(analog_value, isLoopSame);
    take(primary_value, isSame(PrimaryOutput, PrimarySetting));
    take(secondary_value, isSame(SecondaryOutput, SecondarySetting));
}

void TakeMeasurements(IVirtualMemory& configuration, const CSettingValues& read) {
    const CDataSetLock lock(configuration);
    CSettingValues values(configuration);
    TakeMeasurements(values, read);
    // Only the measurements go back; the settings in the copy served for the comparison.
    for (const ParameterId id : Measurements)
        configuration.SetRawValue(id, values.Get(id).data());
}

void DropReadingsOfOtherSettings(IVirtualMemory& dataSet) {
    if (dataSet.IsOnlineDataSet())
        return;
    // The applied buffer is only read here, so it still has the readings when an edit is taken
    // back.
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
