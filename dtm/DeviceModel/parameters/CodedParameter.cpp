/*
 * Keeps a coded value as a plain unsigned number and looks up its meaning in the entry list. Typed
 * text passes through a chain of checks, the last of them the derived class's Accepts, before it
 * is stored; defaults skip these and are cut to the width instead.
 */
#include "dtm/DeviceModel/parameters/CodedParameter.h"

#include "dtm/DeviceModel/parameters/NumberType.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"

#include <algorithm>

namespace {
constexpr std::u16string_view UnknownValue = u"UNKNOWN_VALUE";
}

CCodedParameter::CCodedParameter(ValueType type, IVirtualMemory& dataSet, int32_t id,
                                 std::u16string_view name)
    : CPrimitiveParameter(type, dataSet, id, name)
    , m_wrapper(UnsignedOfSameWidth(type), *this) {}

void CCodedParameter::AddPossibleValue(uint32_t value, std::u16string_view textKey,
                                       std::u16string_view helpKey) {
    m_entries.Add({value, textKey, helpKey});
}

const CPossibleEnumValue* CCodedParameter::FindEntry(uint32_t value) const {
    const auto entries = GetPossibleValues();
    const auto found = std::ranges::find(entries, value, &CPossibleEnumValue::value);
    return found == entries.end() ? nullptr : &*found;
}

std::u16string_view CCodedParameter::GetEnumText(uint32_t value) const {
    const auto* entry = FindEntry(value);
    return entry ? entry->textKey : UnknownValue;
}

std::u16string_view CCodedParameter::GetEnumHelp(uint32_t value) const {
    const auto* entry = FindEntry(value);
    return entry ? entry->helpKey : UnknownValue;
}

std::optional<uint32_t> CCodedParameter::GetValueAtIndex(uint32_t index) const {
    if (index >= GetEntryCount())
        return std::nullopt;
    return GetPossibleValues()[index].value;
}

bool CCodedParameter::SetFromEngineeringValue(std::u16string_view text, std::u16string& error) {
    const auto refuse = [&error](std::u16string_view key) {
        error = GetLanguageSupport().GetText(key);
        return false;
    };
    if (text.empty())
        return refuse(u"ENUMPARAMETER_EMPTY_STRING");
    try {
        const uint32_t value = CConversions::to_ulong(text);
        // The width is checked first, so Accepts sees only numbers that fit into the field.
        if (value > GetGreatestValue())
            return refuse(u"ENUMPARAMETER_INVALID_VALUE");
        if (!Accepts(value))
            return refuse(u"ENUMPARAMETER_VALUE_NOT_DEFINED");
        m_wrapper.Store(value);
        return true;
    } catch (...) {
        // Text that cannot be converted ends here, and so does an exception from Accepts or Store:
        // the caller gets an error text, not an exception.
        return refuse(u"ENUMPARAMETER_INVALID_VALUE");
    }
}

// Drops the upper bits without an error: 0x1FF in a field of one byte is stored as 0xFF.
void CCodedParameter::StoreCutToWidth(uint32_t value) { m_wrapper.Store(value & GetGreatestValue()); }

// One byte shifts by 24 and gives 0xFF, three bytes shift by 8 and give 0xFFFFFF. The size must be
// 1 to 4, as a shift by 32 is undefined.
uint32_t CCodedParameter::GetGreatestValue() const { return 0xFFFFFFFF >> (32 - 8 * m_wrapper.GetSize()); }
