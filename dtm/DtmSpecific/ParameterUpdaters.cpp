#include "dtm/DtmSpecific/ParameterUpdaters.h"

#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/tables/Identity.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

using namespace Transmitter;

void UpdateSensorUnits(IVirtualMemory& dataSet) {
    if (GetCode(dataSet, transmitter_revision) < 2)
        return;
    constexpr uint8_t psi = 6;
    const bool linear = GetCode(dataSet, primary_output_transfer_function) == Linear;
    dataSet.GetPrimitiveParameter(sensor_units)
        .GetValueWrapper()
        .SetUInt8(linear ? GetCode(dataSet, primary_units) : psi);
}

void UpdateRangeUnits(IVirtualMemory& dataSet) {
    const uint8_t unit = GetCode(dataSet, primary_units);
    CEnumParameter& rangeUnits = GetEnumeration(dataSet, varPVRangeUnits);
    if (GetCode(dataSet, primary_output_transfer_function) == Linear && rangeUnits.IsDefinedValue(unit))
        rangeUnits.GetValueWrapper().SetUInt8(unit);
}

void UpdateDisplaySetting(IVirtualMemory& dataSet) {
    const uint8_t setting = GetCode(dataSet, M1_Byte) & 0x80;
    // Written into both buffers: the setting is the device's value, not an edit.
    CPrimitiveParameter& display = dataSet.GetPrimitiveParameter(M1_Display);
    display.GetValueWrapper().SetRawValue(&setting);
    display.SetValueState(ValueState::Received);
    display.SetAvailable(true);
}

void UpdateForRevision(IVirtualMemory& dataSet) {
    const uint8_t revision = GetCode(dataSet, transmitter_revision);
    if (revision < OldestRevision || revision > NewestRevision)
        return;

    for (const ParameterId id : {firmware_version_string, sil_mode_state, sil_dbase_verify_state})
        dataSet.GetPrimitiveParameter(id).SetVisible(revision == 3);

    for (const ParameterId id : {primary_output_transfer_function, secondary_output_transfer_function})
        GetEnumeration(dataSet, id).SetPossibleValues(TransferFunctionsOf(revision));
    // Revision 1 does not keep the sensor's unit in step with the PV's; a later one does.
    UpdateSensorUnits(dataSet);
}
