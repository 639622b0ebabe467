#include "dtm/documents/DTMInformationDocumentImpl.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/Translator.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/Elements.h"

void CDTMInformationDocumentImpl::LoadTemplate(std::u16string_view text) {
    m_document = {};
    PassOnErrors([&] {
        m_document = GetXMLLoader().LoadFromString(text);
        CTranslator::TranslateAttributeValues(m_document);
    });
}

void CDTMInformationDocumentImpl::LoadTemplateFromFile(std::u16string_view path) {
    m_document = {};
    PassOnErrors([&] {
        m_document = GetXMLLoader().LoadFromFile(path, Validation::Off);
        CTranslator::TranslateAttributeValues(m_document);
    });
}

std::u16string CDTMInformationDocumentImpl::GetXML() const {
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_document.xml();
}

void CDTMInformationDocumentImpl::SetFdtVersion(const FdtVersionNumber& version) {
    const auto set = [this](std::u16string_view name, uint32_t number) {
        CXMLUtilities::SetAttributeValue(m_document, u"//FDTVersion", name,
                                         CConversions::uint_to_string(number));
    };
    PassOnErrors([&] {
        set(u"major", version.major);
        set(u"minor", version.minor);
        if (IsFdt121()) {
            set(u"release", version.release);
            set(u"build", version.build);
        }
    });
}

FdtVersionNumber CDTMInformationDocumentImpl::GetFdtVersion() const {
    const auto get = [this](std::u16string_view name) {
        return CConversions::to_ulong(CXMLUtilities::GetAttributeValue(m_document, u"//FDTVersion", name));
    };
    return PassOnErrors([&] {
        FdtVersionNumber version{.major = get(u"major"), .minor = get(u"minor")};
        if (IsFdt121()) {
            version.release = get(u"release");
            version.build = get(u"build");
        }
        return version;
    });
}

void CDTMInformationDocumentImpl::SetVersionInformation(std::u16string_view name, std::u16string_view vendor,
                                                        std::u16string_view version,
                                                        std::u16string_view date) {
    PassOnErrors([&] {
        for (const auto& [attribute, value] :
             Attributes{{u"name", name}, {u"vendor", vendor}, {u"version", version}, {u"date", date}})
            CXMLUtilities::SetAttributeValue(m_document, u"//DtmInfo/fdt:VersionInformation", attribute,
                                             value);
    });
}

void CDTMInformationDocumentImpl::AddSchemaPath(std::u16string_view busCategory, std::u16string_view path) {
    PassOnErrors([&] {
        IXMLDOMNode paths = m_document.selectSingleNode(u"//DtmSchemaPaths");
        if (!paths)
            paths = InsertElement(m_document.selectSingleNode(u"//DtmInfo"),
                                  {u"FDTVersion", u"fdt:VersionInformation"}, u"DtmSchemaPaths");
        AddElement(paths, u"DtmSchemaPath", {{u"fdt:busCategory", busCategory}, {u"fdt:path", path}},
                   ChildPosition::First);
    });
}

void CDTMInformationDocumentImpl::AddDeviceType(const CDeviceType* deviceType) {
    if (deviceType)
        PassOnErrors([&] { AddChildNodeByXPath(m_document, u"//DtmDeviceTypes", deviceType->GetNode()); });
}

int32_t CDTMInformationDocumentImpl::GetDeviceTypeCount() const {
    return PassOnErrors(
        [&] { return static_cast<int32_t>(m_document.selectNodes(u"//fdt:DtmDeviceType").size()); });
}

bool CDTMInformationDocumentImpl::GetDeviceType(int32_t index, CDeviceType& deviceType) const {
    return PassOnErrors([&] {
        const IXMLDOMNodeList listed = m_document.selectNodes(u"//DtmDeviceTypes/fdt:DtmDeviceType");
        if (index < 0 || index >= std::ssize(listed))
            return false;
        deviceType.Attach(listed[static_cast<size_t>(index)], m_status);
        return true;
    });
}

bool CDTMInformationDocumentImpl::ContainsDeviceType(const CDeviceType& deviceType) const {
    CDeviceType listed;
    for (int32_t index = 0; GetDeviceType(index, listed); ++index) {
        if (listed.GetDtmDevTypeID() == deviceType.GetDtmDevTypeID() &&
            listed.GetVerInfo_Name() == deviceType.GetVerInfo_Name())
            return true;
    }
    return false;
}

bool CDTMInformationDocumentImpl::IsFdt121() const {
    return m_status && m_status->GetFdtVersion() == FdtVersion::Fdt_1_2_1;
}
