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
    for (const auto& [id, unknown] : {std::pair(modelcode, UnknownModel), {firmware_version_string, u""}}) {
        std::vector<uint8_t> text(unknown.begin(), unknown.end());
        text.resize(dataSet.GetPrimitiveParameter(id).GetRawSize(), ' ');
        forget(id, text);
    }
    for (const ParameterId number : {varPVUserSqrtValue, varSVUserSqrtValue, primary_percent_range})
        forget(number, RawNoNumber);
}
