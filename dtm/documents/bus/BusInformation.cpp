#include "dtm/documents/bus/BusInformation.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/bus/MasterSlaveBusInfo.h"
#include "dtm/documents/bus/SlaveAddressInfo.h"
#include "platform/fdt/HartProtocol.h"

void CBusInformation::ReadFromXML(std::u16string_view text) {
    PassOnErrors([&] { Read(GetXMLLoader().LoadFromString(text), EmptyAddress::Allowed); });
    m_modified = false;
}

void CBusInformation::Parse(std::u16string_view text) {
    PassOnErrors([&] { Read(GetXMLLoader().LoadFromString(text), EmptyAddress::Refused); });
    m_modified = true;
}

std::u16string CBusInformation::GetXML() const { return GetClonedNode().xml(); }

IXMLDOMNode CBusInformation::GetClonedNode() const {
    return PassOnErrors([&] {
        const auto document =
            GetXMLLoader().LoadFromString(u"<BusInformation xmlns='x-schema:DTMParameterSchema.xml' "
                                          u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml' />");
        IXMLDOMNode root = document.documentElement();
        IXMLDOMNode element =
            root.appendChild(document.createNode(NODE_ELEMENT, ElementName(), root.namespaceURI()));
        WriteAttributes(element);
        return root;
    });
}

std::unique_ptr<CBusInformation> CBusInformation::Clone() const {
    std::unique_ptr<CBusInformation> copy = Copy();
    copy->m_modified = true;
    return copy;
}

std::u16string CBusInformation::ReadAddress(const IXMLDOMNode& document, std::u16string_view pattern,
                                            EmptyAddress empty) {
    std::u16string address = CXMLUtilities::GetNodeValue(document, pattern, Required::Yes);
    if (!address.empty() || empty == EmptyAddress::Refused)
        CConversions::to_ulong(address); // throws for what is no number
    return address;
}

CBusInformation::Access CBusInformation::Access::Of(const IXMLDOMNode& element) {
    return {.read = CXMLUtilities::GetNodeValue(element, u"@fdt:readAccess"),
            .write = CXMLUtilities::GetNodeValue(element, u"@fdt:writeAccess")};
}

void CBusInformation::Access::WriteTo(IXMLDOMNode& element) const {
    if (!read.empty())
        element.setAttribute(u"fdt:readAccess", read);
    if (!write.empty())
        element.setAttribute(u"fdt:writeAccess", write);
}

std::unique_ptr<CBusInformation> CreateBusInformation(std::u16string_view protocolId) {
    constexpr std::u16string_view Profibus = u"036D1499-387B-11D4-86E1-00E0987270B9";
    if (CStringUtilities::Equals(protocolId, Profibus, LetterCase::Ignore))
        return std::make_unique<CMasterSlaveBusInfo>();
    if (CStringUtilities::Equals(protocolId, HartProtocolId, LetterCase::Ignore))
        return std::make_unique<CSlaveAddressInfo>();
    return nullptr;
}
