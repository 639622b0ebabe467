#include "dtm/DeviceModel/parameters/EnumParameter.h"

#include "dtm/base/LanguageSupport.h"

std::u16string CEnumParameter::GetDisplayText() const {
    return GetLanguageSupport().GetText(GetCurrentEnumText());
}

uint32_t CEnumParameter::GetCurrentIndex() const {
    const auto* entry = FindEntry(GetValue());
    return entry ? static_cast<uint32_t>(entry - GetPossibleValues().data()) : 0;
}

void CEnumParameter::ApplyDefaultValue() {
    if (const auto value = GetDefaultValue() ? GetDefaultValue() : GetValueAtIndex(0))
        StoreCutToWidth(*value);
}

bool CEnumParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    const uint32_t before = GetValue();
    const bool wasSubstituted = GetValueState() == ValueState::Substituted;
    if (!CCodedParameter::SetFromEngineeringValue(text, error))
        return false;
    // Choosing the value that an updater substituted is an edit, although no byte changes.
    if (wasSubstituted && GetValue() == before)
        GetDataSet().ParameterChanged(GetParameterId());
    if (GetValueType() == ValueType::Enum8)
        SetValueState(ValueState::SetByUser);
    return true;
}
