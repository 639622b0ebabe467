#include "dtm/DtmSpecific/UntoldValues.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DtmSpecific/tables/TextParameters.h"

#include <array>
#include <bit>
#include <limits>
#include <vector>

using namespace Transmitter;

void ForgetUntoldValues(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const auto forget = [&dataSet](ParameterId id, const std::vector<uint8_t>& unknown) {
        if (!dataSet.GetPrimitiveParameter(id).IsAvailable())
            dataSet.SetRawValue(id, unknown.data());
    };
    std::vector<uint8_t> unknownModel(UnknownModel.begin(), UnknownModel.end());
    unknownModel.resize(dataSet.GetPrimitiveParameter(modelcode).GetRawSize(), ' ');
    forget(modelcode, unknownModel);
    const auto noNumber = std::bit_cast<std::array<uint8_t, 4>>(std::numeric_limits<float>::quiet_NaN());
    for (const ParameterId cutoff : {varPVUserSqrtValue, varSVUserSqrtValue})
        forget(cutoff, {noNumber.begin(), noNumber.end()});
}
