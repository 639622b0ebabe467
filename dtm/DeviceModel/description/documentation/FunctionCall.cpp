#include "dtm/DeviceModel/description/documentation/FunctionCall.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

int32_t GetFunctionIdFromFunctionCall(std::u16string_view functionCall) {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(functionCall, Validation::On);
    return CConversions::to_long(
        CXMLUtilities::GetAttributeValue(document, u"//FDTFunctionCall", u"func:functionId", Required::Yes));
}
