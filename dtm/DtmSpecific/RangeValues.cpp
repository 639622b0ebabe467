#include "dtm/DtmSpecific/RangeValues.h"

#include "dtm/DtmSpecific/ParameterAccess.h"

using namespace Transmitter;

namespace {
/// A float holds it exactly. Whoever types a limit that is rounded lies beyond it.
constexpr double widest = 1e8;
} // namespace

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

void LimitRangeToFlow(IVirtualMemory& dataSet) {
    GetNumber(dataSet, primary_upper_range_value).SetMinimum(0);
    GetNumber(dataSet, primary_lower_range_value).SetRange({0, 0});
}
