#include "ui/online/pages/trend/TrendParameters.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/descriptors/IDirectParameterAccess.h"
#include "ui/framework/descriptors/IParameterDescription.h"
#include "ui/framework/utilities/Guard.h"

#include <cmath>
#include <limits>

namespace {
std::optional<float> ToFloat(std::u16string_view text) {
    const double number = ValueOr(HUGE_VAL, [text] { return CConversions::to_double(text); });
    if (std::abs(number) > std::numeric_limits<float>::max())
        return std::nullopt;
    return static_cast<float>(number);
}
} // namespace

std::u16string ReadText(const PageContext& context, Transmitter::ParameterId parameter) {
    const IParameterDescription* description = context.descriptors.GetDescriptor(context.viewMode, parameter);
    return description ? description->GetValue() : u"";
}

std::optional<float> ReadFloat(const PageContext& context, Transmitter::ParameterId parameter) {
    return ToFloat(ReadText(context, parameter));
}

std::optional<float> ReadMeasurement(const PageContext& context, Transmitter::ParameterId parameter,
                                     std::u16string* unit) {
    const IParameterDescription* description = context.descriptors.GetDescriptor(context.viewMode, parameter);
    if (!description || !description->IsAvailable())
        return std::nullopt;
    if (unit)
        *unit = description->GetUnit();
    return ToFloat(description->GetValue());
}

std::u16string ReadPVUnit(const PageContext& context) {
    const IParameterDescription* description =
        context.descriptors.GetDescriptor(context.viewMode, Transmitter::primary_value);
    return description ? description->GetUnit() : u"";
}
