#include "dtm/DtmSpecific/UntoldValues.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/tables/TextParameters.h"

#include <span>
#include <vector>

using namespace Transmitter;

void ForgetUntoldValues(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const auto forget = [&dataSet](ParameterId id, std::span<const uint8_t> unknown) {
        if (!dataSet.GetPrimitiveParameter(id).IsAvailable())
            dataSet.SetRawValue(id, unknown.data());
    };
    std::vector<uint8_t> unknownModel(UnknownModel.begin(), UnknownModel.end());
    unknownModel.resize(dataSet.GetPrimitiveParameter(modelcode).GetRawSize(), ' ');
    forget(modelcode, unknownModel);
    for (const ParameterId number : {varPVUserSqrtValue, varSVUserSqrtValue, primary_percent_range})
        forget(number, RawNoNumber);
}
