/*
 * Adds the limits and the byte size to a numeric parameter. The limits stay text, and the size
 * follows from the value type alone.
 */
#include "ui/framework/descriptors/NumericParameterDescriptor.h"

#include "ui/framework/utilities/GlobalUtilities.h"

int32_t CNumericParameterDescriptor::GetValueSize() const {
    using enum EValueType;
    switch (GetValueType()) {
    case UInt8:
    case Int8:
        return 1;
    case UInt16:
    case Int16:
        return 2;
    case UInt24:
    case Int24:
        return 3;
    case UInt32:
    case Int32:
    case Float:
        return 4;
    case Double:
        return 8;
    // Enumerations and bit enumerations also end here, although their names carry a bit width.
    default:
        return -1;
    }
}

void CNumericParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& controlData) {
    m_max = CGlobalUtilities::GetNodeValue(controlData, u"./@max");
    m_min = CGlobalUtilities::GetNodeValue(controlData, u"./@min");
}
