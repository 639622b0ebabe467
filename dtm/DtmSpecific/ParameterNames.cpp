#include "dtm/DtmSpecific/ParameterNames.h"

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/LanguageSupport.h"

#include <utility>

std::u16string ListParameters(std::u16string_view textKey, const IVirtualMemory& dataSet,
                              std::span<const Transmitter::ParameterId> ids) {
    const CLanguageSupport& language = GetLanguageSupport();
    std::u16string text = language.GetText(textKey);
    std::u16string_view separator;
    for (const Transmitter::ParameterId id : ids) {
        text += std::exchange(separator, u", ");
        // The unit of the range values only appears beside them and has no label of its own.
        text += language.GetText(id == Transmitter::varPVRangeUnits
                                     ? u"TRANSMITTER_RANGE_UNITS"
                                     : dataSet.GetPrimitiveParameter(id).GetLabel());
    }
    return text;
}
