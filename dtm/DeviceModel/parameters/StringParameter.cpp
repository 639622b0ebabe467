#include "dtm/DeviceModel/parameters/StringParameter.h"

#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/base/LanguageSupport.h"
#include "platform/text/Format.h"

CStringParameter::CStringParameter(ValueType type, uint32_t length, IVirtualMemory& dataSet, int32_t id,
                                   std::u16string_view name)
    : CPrimitiveParameter(type, dataSet, id, name)
    , m_length(length) {}

void CStringParameter::ApplyDefaultValue() {
    std::u16string dropped;
    if (!m_default.empty())
        SetFromEngineeringValue(m_default, dropped);
}

std::u16string CStringParameter::GetEngineeringValue() const { return GetValueWrapper().GetValueAsString(); }

bool CStringParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    if (text.size() > m_length) {
        const auto format =
            GetLanguageSupport().GetText(u"EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED");
        error = FormatText(format, {m_length});
        return false;
    }
    if (!CanHold(text)) {
        error = GetLanguageSupport().GetText(GetCharacterErrorKey());
        return false;
    }
    GetValueWrapper().SetValueFromString(text);
    return true;
}
