#include "dtm/communication/topology/LinkedDTM.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/communication/topology/DTMProxy.h"
#include "dtm/documents/DTMParameterDocumentImpl.h"

#include <utility>

CLinkedDTM::CLinkedDTM(IContainerServices& services, std::u16string_view systemTag,
                       std::unique_ptr<CBusInformation> record)
    : m_services(services)
    , m_systemTag(systemTag)
    , m_busInformation(std::move(record)) {}

bool CLinkedDTM::Load() {
    return LogErrors(false, [this] {
        CDTMParameterDocumentImpl document;
        CDTMProxy(&m_services, m_systemTag).GetBusInformation(document);
        document.GetBusInformation(*m_busInformation);
        m_tag = CXMLUtilities::GetNodeValue(document.GetDocument(), u"//DtmDevice/@fdt:tag");
        m_deviceTypeName = CXMLUtilities::GetNodeValue(document.GetDocument(),
                                                       u"//fdt:DtmDeviceType/fdt:VersionInformation/@name");
        return true;
    });
}

void CLinkedDTM::SetBusInformation(std::u16string_view text) {
    const std::unique_ptr<CBusInformation> wanted = m_busInformation->Clone();
    wanted->Parse(text);
    CDTMProxy child(&m_services, m_systemTag);
    child.SetBusInformation(*wanted);
    Load();
}
