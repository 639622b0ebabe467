#include "dtm/communication/topology/DtmDeviceList.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/XMLLoader.h"

void CDtmDeviceList::Load(std::u16string_view text) {
    Clear();
    CNamespaceManager namespaces;
    namespaces.AddNamespace(u"devList", u"x-schema:DTMDeviceListSchema.xml");
    m_document = GetXMLLoader().LoadFromString(text, Validation::On, namespaces);
}

IXMLDOMNodeList CDtmDeviceList::GetDevices() const {
    if (!m_document)
        return {};
    return m_document.selectNodes(u"/FDT/DeviceList/Device|/devList:FDT/devList:DeviceList/devList:Device");
}

std::u16string CDtmDeviceList::GetXML() const {
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_document.xml();
}
