#include "dtm/DeviceModel/parameters/IndexParameter.h"

void CIndexParameter::SetIndex(uint32_t index) {
    switch (GetValueType()) {
    case ValueType::UInt8:
        if (index < 0xFF)
            GetValueWrapper().SetUInt8(static_cast<uint8_t>(index));
        break;
    case ValueType::UInt16:
        if (index < 0xFFFF)
            GetValueWrapper().SetUInt16(static_cast<uint16_t>(index));
        break;
    default:
        GetValueWrapper().SetUInt32(index);
    }
}
