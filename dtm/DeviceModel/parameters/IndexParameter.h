// An unsigned number that selects an element of an index array.
#pragma once

#include "dtm/DeviceModel/parameters/NumericParameter.h"

class CIndexParameter final : public CNumericParameter {
public:
    /// The type is one of UInt8 to UInt32.
    using CNumericParameter::CNumericParameter;

    uint32_t GetIndex() const { return GetValueWrapper().GetUInt32(); }
    /// One and two bytes keep their greatest value free: it and what is above are ignored. Three bytes throw
    /// std::range_error for what does not fit.
    void SetIndex(uint32_t index);
};
