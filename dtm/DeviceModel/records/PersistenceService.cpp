#include "dtm/DeviceModel/records/PersistenceService.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

namespace {
/// Written into every document; only documents with the same number are loaded.
constexpr uint32_t DataVersion = 1;

constexpr std::u16string_view Template =
    u"<?xml version='1.0'?>\t\t\t <DeviceModel version='0'>\t\t\t <OnlineData/>\t\t\t <OfflineData/>\t\t\t "
    u"<AdditionalData/>\t\t\t </DeviceModel>";

using Buffer = IVirtualMemory::Buffer;

IXMLDOMNode Child(const IXMLDOMDocument2& document, std::u16string_view name) {
    for (const IXMLDOMNode& node : document.documentElement().childNodes())
        if (node.nodeName() == name)
            return node;
    return {};
}

/// The stored bytes of a data set. An empty element leaves the values as they are; a missing one is an error.
CBinaryBuffer Decode(const IXMLDOMDocument2& document, std::u16string_view name,
                     const IVirtualMemory& dataSet) {
    const IXMLDOMNode node = Child(document, name);
    if (!node)
        throw CBaseException(ErrorCode::ElementNotFound, std::u16string(name));
    CBinaryBuffer stored;
    stored.SetFromHexString(node.text());
    if (stored.GetSize() != 0 && stored.GetSize() != dataSet.GetBuffer(Buffer::Main).GetSize())
        throw CBaseException(ErrorCode::UnexpectedFileContent, std::u16string(name));
    return stored;
}

void Store(const CBinaryBuffer& values, IVirtualMemory& dataSet) {
    if (values.GetSize() == 0)
        return;
    dataSet.GetBuffer(Buffer::Main) = values;
    dataSet.GetBuffer(Buffer::Edit) = values;
    AdaptToValues(dataSet);
}
} // namespace

void CPersistenceService::RegisterAdditionalData(IPersistence& data, std::u16string_view name) {
    m_additionalData.try_emplace(std::u16string(name), &data);
}

IPersistence* CPersistenceService::GetAdditionalData(std::u16string_view name) const {
    const auto found = m_additionalData.find(name);
    return found == m_additionalData.end() ? nullptr : found->second;
}

std::u16string CPersistenceService::WriteToXML() {
    return ReportAndRethrow([this] { return BuildDocument(); },
                            [this](const CBaseException&) {
                                Report(u"Error during saving Device Model data.",
                                       u"PERSISTENCE_SERVICE_ERROR_SAVING_DATA");
                            });
}

std::u16string CPersistenceService::BuildDocument() {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(Template, Validation::On);
    CXMLUtilities::SetAttributeValue(document, u"/DeviceModel", u"version",
                                     CConversions::uint_to_string(DataVersion));
    {
        const CDataSetLock lock(m_parameters);
        const auto write = [&](std::u16string_view name, int32_t dataSet) {
            Child(document, name)
                .put_text(m_parameters.GetDataSet(dataSet).GetBuffer(Buffer::Main).ToHexString());
        };
        write(u"OnlineData", OnlineDataSet);
        write(u"OfflineData", OfflineDataSet);
    }
    WriteAdditionalData(document);
    return document.xml();
}

void CPersistenceService::WriteAdditionalData(const IXMLDOMDocument2& document) {
    const IXMLDOMNode parent = Child(document, u"AdditionalData");
    for (const auto& [name, data] : m_additionalData) {
        IXMLDOMNode element = document.createElement(name);
        element.setAttribute(name, data->WriteToXML());
        parent.appendChild(element);
    }
}

void CPersistenceService::ReadFromXML(std::u16string_view text) {
    ReportAndRethrow(
        [&] { Load(text); },
        [this](const CBaseException& error) {
            if (error.GetErrorCode() == ErrorCode::NotSupported)
                Report(u"Error during loading Device Model data: data version mismatch or invalid data!",
                       u"PERSISTENCE_SERVICE_ERROR_DATA_VERSION_MISMATCH");
            else
                Report(u"Error during loading Device Model data.", u"PERSISTENCE_SERVICE_ERROR_LOADING_DATA");
        });
}

void CPersistenceService::Load(std::u16string_view text) {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(text, Validation::On);
    const std::u16string version = CXMLUtilities::GetAttributeValue(document, u"/DeviceModel", u"version");
    if (CConversions::to_ulong(version) != DataVersion)
        throw CBaseException(ErrorCode::NotSupported, version);
    ReadData(document);
    ReadAdditionalData(document);
    ClearDirty();
}

void CPersistenceService::ReadData(const IXMLDOMDocument2& document) {
    IVirtualMemory& online = m_parameters.GetDataSet(OnlineDataSet);
    IVirtualMemory& offline = m_parameters.GetDataSet(OfflineDataSet);
    const CBinaryBuffer onlineValues = Decode(document, u"OnlineData", online);
    const CBinaryBuffer offlineValues = Decode(document, u"OfflineData", offline);

    const CDataSetLock lock(m_parameters);
    Store(onlineValues, online);
    Store(offlineValues, offline);
}

void CPersistenceService::ReadAdditionalData(const IXMLDOMDocument2& document) {
    const IXMLDOMNode parent = Child(document, u"AdditionalData");
    if (!parent)
        return;
    for (const IXMLDOMNode& element : parent.childNodes()) {
        const std::u16string name = element.nodeName();
        if (IPersistence* data = GetAdditionalData(name))
            data->ReadFromXML(element.getAttribute(name).value_or(std::u16string()));
    }
}

bool CPersistenceService::IsDirty() const { return m_parameters.IsDataSetModified(OfflineDataSet); }

void CPersistenceService::ClearDirty() {
    const CDataSetLock lock(m_parameters);
    if (auto* administration = m_parameters.GetDataSet(OfflineDataSet).GetBufferAdministration())
        administration->ResetModified();
}

void CPersistenceService::Report(std::u16string_view caption, std::u16string_view textKey) {
    m_notification.SignalError(GetLanguageSupport().GetText(textKey));
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, caption, {});
}
