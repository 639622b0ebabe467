#include "dtm/communication/topology/DtmDeviceList.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/XMLLoader.h"

void CDtmDeviceList::Load(std::u16string_view text) {
    Clear();
    m_document = GetXMLLoader().LoadFromString(text, Validation::On);
}

IXMLDOMNodeList CDtmDeviceList::GetDevices() const {
    if (!m_document)
        return {};
    return m_document.selectNodes(u"/FDT/DeviceList/Device");
}

std::u16string CDtmDeviceList::GetXML() const {
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_document.xml();
}
