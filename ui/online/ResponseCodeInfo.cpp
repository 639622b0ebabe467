#include "ui/online/ResponseCodeInfo.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"

void ResponseCodeInfo::Parse(std::u16string_view xml) {
    const IXMLDOMNode element =
        CGlobalUtilities::LoadXMLFromString(xml).selectSingleNode(u"ResponseCodeInfo");
    const auto read = [&](std::u16string_view path) { return CGlobalUtilities::GetNodeValue(element, path); };

    commandNumber = CConversions::to_byte(read(u"./@commandNumber"));
    commandTransaction = CConversions::to_byte(read(u"./@commandTransaction"));
    responseCode = CConversions::to_byte(read(u"./@responseCode"));
    responseCodeDescription = read(u"./@responseCodeDescription");
    responseCodeHelp = read(u"./@responseCodeHelp");
    responseCodeType = CConversions::to_byte(read(u"./@responseCodeType"));
}
