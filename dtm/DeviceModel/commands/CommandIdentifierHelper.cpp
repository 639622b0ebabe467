#include "dtm/DeviceModel/commands/CommandIdentifierHelper.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

CCommandIdentifier CCommandIdentifierHelper::Parse(std::u16string_view xml) {
    const IXMLDOMNode element = GetXMLLoader().LoadFromString(xml).selectSingleNode(u"CommandIdentifier");
    if (!element)
        throw CBaseException(ErrorCode::ElementNotFound, u"CommandIdentifier");
    return {CConversions::to_byte(CXMLUtilities::GetNodeValue(element, u"./@commandNumber")),
            CConversions::to_byte(CXMLUtilities::GetNodeValue(element, u"./@commandTransaction"))};
}
