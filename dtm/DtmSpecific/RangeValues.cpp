#include "dtm/DtmSpecific/RangeValues.h"

#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

using namespace Transmitter;

namespace {
constexpr double widest = 99999999.0;
}

void OpenRange(IVirtualMemory& dataSet) {
    OpenRangeDownwards(dataSet);
    OpenRangeUpwards(dataSet);
}

void OpenRangeDownwards(IVirtualMemory& dataSet) {
    GetNumber(dataSet, primary_upper_range_value).SetMinimum(-widest);
    GetNumber(dataSet, primary_lower_range_value).SetMinimum(-widest);
}

void OpenRangeUpwards(IVirtualMemory& dataSet) {
    GetNumber(dataSet, primary_upper_range_value).SetMaximum(widest);
    GetNumber(dataSet, primary_lower_range_value).SetMaximum(widest);
}

void ShowRangeUnit(IVirtualMemory& dataSet) {
    const bool isPrimary = GetCode(dataSet, transmitter_revision) == 1 &&
                           GetCode(dataSet, primary_output_transfer_function) == Linear;
    CPrimitiveParameter& unit = dataSet.GetPrimitiveParameter(isPrimary ? primary_units : sensor_units);
    for (const ParameterId id : {primary_lower_range_value, primary_upper_range_value})
        dataSet.GetPrimitiveParameter(id).SetUnitParameter(&unit);
}

void LimitRangeToFlow(IVirtualMemory& dataSet) {
    GetNumber(dataSet, primary_upper_range_value).SetMinimum(0);
    GetNumber(dataSet, primary_lower_range_value).SetRange({0, 0});
}

void TakeShownRangeUnit(IVirtualMemory& dataSet) {
    const CPrimitiveParameter* shown = GetNumber(dataSet, primary_upper_range_value).GetUnitParameter();
    const uint8_t unit = shown->GetValueWrapper().GetUInt8();
    CEnumParameter& written = GetEnumeration(dataSet, varPVRangeUnits);
    if (written.IsDefinedValue(unit))
        written.GetValueWrapper().SetUInt8(unit);
}
