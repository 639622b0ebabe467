#include "dtm/base/xml/CommunicationError.h"

#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

std::u16string BuildCommunicationErrorDocument(std::u16string_view error, std::u16string_view tag,
                                               std::u16string_view errorCode,
                                               std::u16string_view descriptor) {
    const IXMLDOMDocument2 document =
        GetXMLLoader().LoadFromString(u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                                      u"<fdt:CommunicationError communicationError='' tag=''/></FDT>");
    IXMLDOMNode element = document.selectSingleNode(u"//fdt:CommunicationError");
    element.setAttribute(u"communicationError", error);
    element.setAttribute(u"tag", tag);
    if (!errorCode.empty())
        element.setAttribute(u"errorCode", errorCode);
    if (!descriptor.empty())
        element.setAttribute(u"descriptor", descriptor);
    // The DOM does not keep the XML declaration.
    return u"<?xml version=\"1.0\"?>\r\n" + document.xml();
}

bool IsCommunicationError(std::u16string_view document) {
    return NodeExists(GetXMLLoader().LoadFromString(document), u"//fdt:CommunicationError");
}
