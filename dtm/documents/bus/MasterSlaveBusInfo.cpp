#include "dtm/documents/bus/MasterSlaveBusInfo.h"

#include "dtm/base/xml/XMLUtilities.h"

bool CMasterSlaveBusInfo::IsEqual(const CBusInformation& other) const {
    const auto* record = dynamic_cast<const CMasterSlaveBusInfo*>(&other);
    return record && record->m_busAddress == m_busAddress &&
           record->m_masterConfigurationPart == m_masterConfigurationPart;
}

void CMasterSlaveBusInfo::Read(const IXMLDOMNode& document, EmptyAddress empty) {
    CMasterSlaveBusInfo read;
    if (NodeExists(document, u"//BusInformation")) {
        read.m_busAddress = ReadAddress(document, u"//BusInformation/MasterSlaveBus/@busAddress", empty);
        read.m_masterConfigurationPart = CXMLUtilities::GetNodeValue(
            document, u"//BusInformation/MasterSlaveBus/@busMasterConfigurationPart", Required::Yes);
        read.m_access = Access::Of(document.selectSingleNode(u"//BusInformation/MasterSlaveBus"));
    }
    *this = std::move(read);
}

void CMasterSlaveBusInfo::WriteAttributes(IXMLDOMNode& element) const {
    element.setAttribute(u"busAddress", m_busAddress);
    element.setAttribute(u"busMasterConfigurationPart", m_masterConfigurationPart);
    m_access.WriteTo(element);
}

std::unique_ptr<CBusInformation> CMasterSlaveBusInfo::Copy() const {
    return std::make_unique<CMasterSlaveBusInfo>(*this);
}
