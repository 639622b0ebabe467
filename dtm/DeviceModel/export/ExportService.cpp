#include "dtm/DeviceModel/export/ExportService.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/export/DtmVariable.h"
#include "dtm/DeviceModel/records/IAuditService.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/xml/XMLUtilities.h"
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

size_t CExportServiceBase::ReadExportedVariables(const IXMLDOMDocument2& document) {
    size_t refused = 0;
    Guard(u"Error during reading exported variables from parameter document.", [&] {
        IVirtualMemory& dataSet = m_parameters.GetDataSet(OfflineDataSet);
        // The frame cannot apply edits, so it is done here, unless that would apply a user's edits too.
        const bool userIsEditing = HasEdits(dataSet);
        const auto apply = [&] {
            if (!userIsEditing) {
                ApplyEdits(dataSet);
                AdaptToValues(dataSet);
            }
        };
        // A refused value gets a second try: what is allowed can depend on a later variable, as a unit
        // depends on the transfer function.
        IXMLDOMNodeList again;
        for (const IXMLDOMNode& variable : document.selectNodes(u"//ExportedVariables//fdt:DtmVariable"))
            if (Refusal refusal; !ReadVariable(variable, refusal))
                again.push_back(variable);
        apply();
        refused = RetryVariables(again);
        apply();
    });
    return refused;
}

size_t CExportServiceBase::RetryVariables(const IXMLDOMNodeList& variables) {
    size_t refused = 0;
    for (const IXMLDOMNode& variable : variables) {
        Refusal refusal{.isRetry = true};
        if (ReadVariable(variable, refusal))
            continue;
        ++refused;
        refusal.message.insert(0, refusal.name);
        if (!refusal.caption.empty())
            m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, refusal.caption, refusal.message);
        m_notification.SignalError(refusal.message);
    }
    return refused;
}

bool CExportServiceBase::ReadVariable(const IXMLDOMNode& variable, Refusal& refusal) {
    try {
        return TakeValue(variable, refusal);
    } catch (const CBaseException& error) {
        refusal.message =
            GetLanguageSupport().GetText(u"EXPORT_SERVICE_ERROR_SETTING_PARAM") + error.GetDescription();
    } catch (...) {
        refusal.message = GetLanguageSupport().GetText(u"EXPORT_SERVICE_ERROR_SETTING_PARAM_UNKNOWN_REASON");
    }
    return false;
}

bool CExportServiceBase::TakeValue(const IXMLDOMNode& variable, Refusal& refusal) {
    const std::u16string writeAccess =
        CXMLUtilities::GetAttributeValue(variable, u"./fdt:StatusInformation", u"writeAccess");
    if (!CConversions::to_bool(writeAccess))
        return true;

    const int32_t id = m_commonServices.GetLookupService().GetIDForName(
        CXMLUtilities::GetAttributeValue(variable, {}, u"name"));
    const IVirtualMemory& dataSet = m_parameters.GetDataSet(OfflineDataSet);
    CParameterBase* parameter = dataSet.GetParameter(id);
    if (!parameter) {
        refusal.message =
            GetLanguageSupport().GetText(u"EXPORT_SERVICE_UNKNOWN_PARAM") + CConversions::int_to_string(id);
        return false;
    }
    refusal.name = parameter->GetCaption() + u": ";
    auto* primitive = dynamic_cast<CPrimitiveParameter*>(parameter);
    const std::optional<std::u16string> text =
        primitive ? ReadDtmVariable(variable, *primitive) : std::nullopt;
    // In an invalid variable, 0 is only a placeholder for a number that could not be exported.
    if (text == u"0" && CXMLUtilities::GetAttributeValue(variable, {}, u"statusFlag") == u"invalid")
        return true;
    return text && SetValue(*primitive, *text, refusal);
}

bool CExportServiceBase::SetValue(CPrimitiveParameter& parameter, std::u16string_view text,
                                  Refusal& refusal) {
    std::u16string before;
    {
        const CDataSetLock lock(m_parameters.GetDataSet(OfflineDataSet));
        before = parameter.GetEngineeringValue();
        // The document shows numbers rounded: unchanged text must not replace the exact value.
        if (text == before && !refusal.isRetry)
            return true;
        if (!parameter.SetFromEngineeringValue(text, refusal.message)) {
            refusal.caption = CaptionOfRefusal(parameter);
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
    // The value has been set, even if the audit event fails.
    LogErrors([&] {
        CAuditTrailEvent event;
        event.InitVariableEvent(parameter.GetName(), from, to);
        m_audit.LogEvent(event.GetXML());
    });
    m_audit.StopTransaction();
}
