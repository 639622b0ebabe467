#include "dtm/DeviceModel/description/documentation/LayoutDocumentation.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/ParameterBase.h"
#include "dtm/DeviceModel/description/IUIService.h"
#include "dtm/DeviceModel/description/common/ControlTags.h"
#include "dtm/DeviceModel/description/documentation/DocumentVariables.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/documents/Documentation.h"
#include "dtm/documents/IFunctionManager.h"

namespace {
/// In seconds.
constexpr int64_t MaximumPrintedAge = 10;
} // namespace

CLayoutDocumentation::CLayoutDocumentation(const CDocumentationEnvironment& environment,
                                           IUIService& uiService, const UserRights& user, int32_t dataSetId,
                                           UploadBeforePrint upload)
    : m_environment(environment)
    , m_uiService(uiService)
    , m_user(user)
    , m_dataSet(environment.parameters.GetDataSet(dataSetId))
    , m_uploading(upload == UploadBeforePrint::Yes && dataSetId == OnlineDataSet) {}

void CLayoutDocumentation::Write(int32_t functionId, CDocumentation& document) {
    const IFunctionManager& functions = m_environment.functionManager;
    m_progId = functions.FindActiveXProgId(functions.CreateFunctionCall(
        functionId, FunctionCheck::Off, OperationPhase::NotSupported, ApplicationId::None));
    m_layout = GetXMLLoader().LoadFromString(
        m_uiService.GetLayoutDescription(m_user, m_progId, m_dataSet.GetDataSetId()));
    for (const IXMLDOMNode& entry : m_layout.selectNodes(u"//NavigationArea/Entry"))
        WriteEntry(entry, document);
}

void CLayoutDocumentation::WriteEntry(const IXMLDOMNode& entry, CDocumentation& document) {
    document.PushVariableList(entry.getAttribute(u"label").value_or(u""));
    const std::vector<int32_t> ids =
        GetParametersOfView(entry.getAttribute(u"assignedApplicationViewId").value_or(u"0"));
    if (m_uploading && DTMStates::WithCommunication.Contains(m_environment.dtmStatus.GetCurrentState()))
        m_uploading = UploadParametersForOnlinePrinting(ids);
    InsertDocumentVariables(ids, m_dataSet, document, m_environment.commonServices.GetLogger());
    for (const IXMLDOMNode& child : entry.selectNodes(u"./Entry"))
        WriteEntry(child, document);
    document.PopVariableList();
}

std::vector<int32_t> CLayoutDocumentation::GetParametersOfView(std::u16string_view viewId) const {
    // Generated views come one at a time; those of a layout file stand in the layout itself.
    const std::u16string viewLayout = m_uiService.GetLayoutDescriptionEx(
        m_user, m_progId, m_dataSet.GetDataSetId(), static_cast<int32_t>(CConversions::to_ulong(viewId)));
    IXMLDOMNode view = FindGenericView(GetXMLLoader().LoadFromString(viewLayout), viewId);
    if (!view)
        view = FindGenericView(m_layout, viewId);

    std::vector<int32_t> ids;
    for (const IXMLDOMNode& control : GetControlsOfView(view))
        if (const std::optional<int32_t> id = GetControlParameterId(control))
            ids.push_back(*id);
    return ids;
}

bool CLayoutDocumentation::UploadParametersForOnlinePrinting(std::span<const int32_t> ids) const {
    const bool read = LogErrors(false, [&] {
        for (const int32_t id : ids)
            if (IsStale(id))
                m_environment.communication.ReadParameter(id, WhenHidden::Skip);
        return true;
    });
    if (!read)
        m_environment.notification.SignalError(GetLanguageSupport().GetText(u"ERROR_UPLOAD_PRINT"));
    return read;
}

bool CLayoutDocumentation::IsStale(int32_t id) const {
    const CDataSetLock lock(m_dataSet);
    return m_dataSet.ContainsParameter(id) && m_dataSet.GetParameter(id)->GetAge() > MaximumPrintedAge;
}
