#include "dtm/DtmSpecific/ParameterRules.h"

#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/RangeValues.h"
#include "dtm/DtmSpecific/tables/Enumerations.h"
#include "dtm/DtmSpecific/tables/Identity.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

using namespace Transmitter;

void PrimaryUnitsRule(IVirtualMemory& dataSet) {
    if (GetCode(dataSet, transmitter_revision) < 2)
        return;
    constexpr uint8_t psi = 6;
    const bool linear = GetCode(dataSet, primary_output_transfer_function) == Linear;
    dataSet.GetPrimitiveParameter(sensor_units)
        .GetValueWrapper()
        .SetUInt8(linear ? GetCode(dataSet, primary_units) : psi);
}

void PrimaryUnitsEditRule(IVirtualMemory& dataSet) {
    if (GetCode(dataSet, primary_output_transfer_function) == Linear)
        TakeShownRangeUnit(dataSet);
}

void DisplayByteRule(IVirtualMemory& dataSet) {
    const uint8_t setting = GetCode(dataSet, M1_Byte) & 0x80;
    // As raw bytes: the setting is the device's, not an edit.
    dataSet.GetPrimitiveParameter(M1_Display).GetValueWrapper().SetRawValue(&setting);
}

void RevisionRule(IVirtualMemory& dataSet) {
    const uint8_t revision = GetCode(dataSet, transmitter_revision);
    if (revision < OldestRevision || revision > NewestRevision)
        return;

    for (const ParameterId id : {firmware_version_string, sil_mode_state, sil_dbase_verify_state})
        dataSet.GetPrimitiveParameter(id).SetVisible(revision == 3);

    ShowRangeUnit(dataSet);

    const std::span<const CPossibleEnumValue> functions = TransferFunctions;
    for (const ParameterId id : {primary_output_transfer_function, secondary_output_transfer_function})
        GetEnumeration(dataSet, id).SetPossibleValues(revision == 1 ? functions.first(3) : functions);
    // The range has changed over to a unit that revision 1 doesn't keep up with the primary one.
    PrimaryUnitsRule(dataSet);
}
