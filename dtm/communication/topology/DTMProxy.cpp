#include "dtm/communication/topology/DTMProxy.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/DTMParameterDocumentImpl.h"
#include "dtm/documents/FdtTexts.h"
#include "dtm/documents/IContainerServices.h"
#include "dtm/documents/bus/BusInformation.h"

namespace {
constexpr std::u16string_view WholeDocument = u"FDT";
} // namespace

CDTMProxy::CDTMProxy(IContainerServices* services, std::u16string_view systemTag)
    : m_services(services)
    , m_systemTag(systemTag) {}

CDTMProxy::~CDTMProxy() {
    LogErrors([this] { ReleaseDTM(); });
}

ComPtr<IUnknown> CDTMProxy::LoadDTM() {
    if (!m_dtm && m_services) {
        m_dtm = m_services->GetDTMForSystemTag(m_systemTag);
        if (!m_dtm) // the services count an attempt that fails too
            m_services->ReleaseDTMForSystemTag(m_systemTag);
    }
    if (!m_dtm)
        throw CBaseException(ErrorCode::NotInTopology);
    return m_dtm;
}

void CDTMProxy::ReleaseDTM() {
    if (!m_dtm)
        return;
    m_dtm = {};
    m_services->ReleaseDTMForSystemTag(m_systemTag);
}

ComPtr<IDtmParameter> CDTMProxy::LoadParameters() {
    ComPtr<IDtmParameter> parameters = LoadDTM().As<IDtmParameter>();
    if (!parameters)
        throw CBaseException(ErrorCode::InterfaceNotSupported, u"IDtmParameter");
    return parameters;
}

void CDTMProxy::GetBusInformation(CDTMParameterDocumentImpl& document) {
    PassOnErrors([&] {
        Bstr text; // a call that fails leaves it empty, which does not load
        LoadParameters()->GetParameters(Bstr(WholeDocument).Get(), text.Out());
        document.LoadTemplate(text.View());
    });
}

std::vector<std::u16string> CDTMProxy::GetRequiredProtocols() {
    CDTMParameterDocumentImpl document;
    GetBusInformation(document);
    std::vector<std::u16string> protocols;
    for (const IXMLDOMNode& category :
         document.GetDocument().selectNodes(u"//fdt:DtmDeviceType/fdt:BusCategories/fdt:BusCategory")) {
        // A DTM of FDT 1.2 names no type of communication.
        const std::u16string type =
            CXMLUtilities::GetAttributeValue(category, u"./fdt:CommunicationTypeEntry", u"communicationType");
        if (type.empty() || type == CommunicationTypeToString(CommunicationType::Required))
            protocols.push_back(CXMLUtilities::GetAttributeValue(category, {}, u"busCategory"));
    }
    return protocols;
}

void CDTMProxy::SetParameterDocument(const CDTMParameterDocumentImpl& document) {
    PassOnErrors([&] {
        VARIANT_BOOL accepted = VARIANT_FALSE;
        const HRESULT result = LoadParameters()->SetParameters(Bstr(WholeDocument).Get(),
                                                               Bstr(document.GetXML()).Get(), &accepted);
        if (FAILED(result) || accepted != VARIANT_TRUE)
            throw CBaseException(ErrorCode::ParameterDocumentNotAccepted);
    });
}

void CDTMProxy::SetBusInformation(const CBusInformation& record) {
    PassOnErrors([&] {
        CDTMParameterDocumentImpl document;
        GetBusInformation(document);
        document.SetBusInformation(record);
        SetParameterDocument(document);

        GetBusInformation(document);
        const std::unique_ptr<CBusInformation> reported = record.Clone();
        document.GetBusInformation(*reported);
        if (!reported->IsEqual(record))
            throw CBaseException(ErrorCode::ParameterDocumentNotAccepted);
    });
}
