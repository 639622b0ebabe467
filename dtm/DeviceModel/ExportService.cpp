#include "dtm/DeviceModel/ExportService.h"

#include "dtm/DeviceModel/DataSetLock.h"
#include "dtm/DeviceModel/DtmVariable.h"
#include "dtm/DeviceModel/IAuditService.h"
#include "dtm/DeviceModel/ICommonServices.h"
#include "dtm/DeviceModel/IParameters.h"
#include "dtm/DeviceModel/PrimitiveParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLUtilities.h"
#include "dtm/documents/AuditTrailEvent.h"

#include <algorithm>

CExportServiceBase::CExportServiceBase(ICommonServices& commonServices, IAuditService& audit,
                                       IParameters& parameters, IDTMNotification& notification)
    : m_commonServices(commonServices)
    , m_audit(audit)
    , m_parameters(parameters)
    , m_notification(notification) {}

bool CExportServiceBase::AddExportedParameter(int32_t id) {
    if (std::find(m_exportedIds.begin(), m_exportedIds.end(), id) != m_exportedIds.end())
        return false;
    m_exportedIds.push_back(id);
    return true;
}

template <class Body>
void CExportServiceBase::Guard(std::u16string_view failure, Body&& body) {
    const CBaseException error = KeepError(std::forward<Body>(body));
    if (error.IsSet())
        m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, failure, error.GetDescription());
}

void CExportServiceBase::WriteExportedVariables(const IXMLDOMDocument2& document) {
    Guard(u"Error during export variables in parameter document.", [&] {
        if (const IXMLDOMNode old = document.selectSingleNode(u"//ExportedVariables"))
            CXMLUtilities::RemoveXMLElement(old);
        if (m_exportedIds.empty())
            return;

        const IXMLDOMNode exported =
            AddChildNodeByXPath(document, u"/FDT/DtmDevice",
                                document.createNode(NODE_ELEMENT, u"ExportedVariables",
                                                    document.documentElement().namespaceURI()));
        IXMLDOMNode variables = AddChildNode(exported, document.createElement(u"fdt:DtmVariables"));
        variables.setAttribute(u"name", u"DTM Variables");

        const IVirtualMemory& dataSet = m_parameters.GetDataSet(OfflineDataSet);
        const CDataSetLock lock(dataSet);
        for (const int32_t id : m_exportedIds)
            if (CParameterBase* parameter = dataSet.GetParameter(id))
                WriteDtmVariable(variables, *parameter);
    });
}

void CExportServiceBase::ReadExportedVariables(const IXMLDOMDocument2& document) {
    Guard(u"Error during reading exported variables from parameter document.", [&] {
        for (const IXMLDOMNode& variable : document.selectNodes(u"//ExportedVariables//fdt:DtmVariable"))
            ReadVariable(variable);
    });
}

void CExportServiceBase::ReadVariable(const IXMLDOMNode& variable) {
    std::u16string message;
    bool taken = false;
    try {
        taken = TakeValue(variable, message);
    } catch (const CBaseException& error) {
        message =
            GetLanguageSupport().GetText(u"EXPORT_SERVICE_ERROR_SETTING_PARAM") + error.GetDescription();
    } catch (...) {
        message = GetLanguageSupport().GetText(u"EXPORT_SERVICE_ERROR_SETTING_PARAM_UNKNOWN_REASON");
    }
    if (!taken)
        m_notification.SignalError(message);
}

bool CExportServiceBase::TakeValue(const IXMLDOMNode& variable, std::u16string& error) {
    const std::u16string writeAccess =
        CXMLUtilities::GetAttributeValue(variable, u"./fdt:StatusInformation", u"writeAccess");
    if (!CConversions::to_bool(writeAccess))
        return true;

    const int32_t id = m_commonServices.GetLookupService().GetIDForName(
        CXMLUtilities::GetAttributeValue(variable, {}, u"name"));
    const IVirtualMemory& dataSet = m_parameters.GetDataSet(OfflineDataSet);
    CParameterBase* parameter = dataSet.GetParameter(id);
    if (!parameter) {
        error =
            GetLanguageSupport().GetText(u"EXPORT_SERVICE_UNKNOWN_PARAM") + CConversions::int_to_string(id);
        return false;
    }
    auto* primitive = dynamic_cast<CPrimitiveParameter*>(parameter);
    const std::optional<std::u16string> text =
        primitive ? ReadDtmVariable(variable, *primitive) : std::nullopt;
    return text && SetValue(*primitive, *text, error);
}

bool CExportServiceBase::SetValue(CPrimitiveParameter& parameter, std::u16string_view text,
                                  std::u16string& error) {
    std::u16string before;
    {
        const CDataSetLock lock(m_parameters.GetDataSet(OfflineDataSet));
        before = parameter.GetEngineeringValue();
        if (!parameter.SetFromEngineeringValue(text, error)) {
            m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, CaptionOfRefusal(parameter), error);
            return false;
        }
    }
    Audit(parameter, before, text);
    return true;
}

void CExportServiceBase::Audit(const CPrimitiveParameter& parameter, std::u16string_view from,
                               std::u16string_view to) {
    if (!m_audit.StartTransaction())
        return;
    // The value has been taken, whether or not the audit trail hears of it.
    LogErrors([&] {
        CAuditTrailEvent event;
        event.InitVariableEvent(parameter.GetName(), from, to);
        m_audit.LogEvent(event.GetXML());
    });
    m_audit.StopTransaction();
}
