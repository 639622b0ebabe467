#include "dtm/DtmSpecific/ParameterNames.h"

#include "dtm/DeviceModel/datasets/ListCaptions.h"
#include "dtm/base/LanguageSupport.h"

std::u16string ListParameters(std::u16string_view textKey, const IVirtualMemory& dataSet,
                              std::span<const Transmitter::ParameterId> ids) {
    return GetLanguageSupport().GetText(textKey) + ListCaptions(dataSet, ids);
}
