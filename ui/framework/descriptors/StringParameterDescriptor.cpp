#include "ui/framework/descriptors/StringParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

void CStringParameterDescriptor::ReadOwnAttributes(const IXMLDOMNode& controlData) {
    m_stringLength = ValueOr(NO_LENGTH, [&] {
        return CConversions::to_long(CGlobalUtilities::GetNodeValue(controlData, u"./@stringLength"));
    });
}
