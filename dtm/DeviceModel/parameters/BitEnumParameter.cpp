/*
 * Looks up single bits in the entry list, by value for the status class and by position for the
 * bit's value.
 */
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"

#include <stdexcept>

int32_t CBitEnumParameter::GetBitStatus(uint32_t value) const {
    const auto* entry = FindEntry(value);
    return entry ? entry->statusClass : 2;
}

uint32_t CBitEnumParameter::GetBitValueAtIndex(uint32_t index) const {
    const auto value = GetValueAtIndex(index);
    if (!value)
        throw std::runtime_error("Invalid index");
    return *value;
}
