// Typed access to the transmitter's parameters, for code that knows their kinds.
#pragma once

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <array>
#include <bit>
#include <limits>

/// A real that is no number, as it lies in a buffer.
inline constexpr auto RawNoNumber =
    std::bit_cast<std::array<uint8_t, 4>>(std::numeric_limits<float>::quiet_NaN());

// Each throws for a parameter that the data set lacks or that is of another kind.

inline CNumericParameter& GetNumber(const IVirtualMemory& dataSet, Transmitter::ParameterId id) {
    return dynamic_cast<CNumericParameter&>(dataSet.GetPrimitiveParameter(id));
}

inline CEnumParameter& GetEnumeration(const IVirtualMemory& dataSet, Transmitter::ParameterId id) {
    return dynamic_cast<CEnumParameter&>(dataSet.GetPrimitiveParameter(id));
}

inline uint8_t GetCode(const IVirtualMemory& dataSet, Transmitter::ParameterId id) {
    return dataSet.GetPrimitiveParameter(id).GetValueWrapper().GetUInt8();
}

/// Gives a real its applied value back.
inline void DiscardEditOfReal(const IVirtualMemory& dataSet, Transmitter::ParameterId id) {
    CValueWrapper& value = GetNumber(dataSet, id).GetValueWrapper();
    value.SetFloat(std::bit_cast<float>(value.GetRawNumber()));
}
