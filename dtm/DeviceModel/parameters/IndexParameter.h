// An unsigned number that selects an element of an index array.
#pragma once

#include "dtm/DeviceModel/parameters/NumericParameter.h"

class CIndexParameter final : public CNumericParameter {
public:
    /// The type is one of UInt8 to UInt32.
    using CNumericParameter::CNumericParameter;

    uint32_t GetIndex() const { return GetValueWrapper().GetUInt32(); }
    /// A 1-byte or 2-byte index reserves its maximum: that value and larger ones are ignored. A 3-byte index
    /// throws std::range_error for a value that does not fit.
    void SetIndex(uint32_t index);
};
