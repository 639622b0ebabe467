#include "dtm/core/FunctionList.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/core/UserInterfaces.h"
#include "dtm/documents/UIManager.h"
#include "dtm/documents/functions/FunctionActiveX.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/DTMStateMachine.h"
#include "platform/text/Format.h"

namespace {

constexpr std::u16string_view Template =
    u"<?xml version='1.0' ?><FDT xmlns='x-schema:DTMFunctionsSchema.xml' "
    u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml' xmlns:appId='x-schema:FDTApplicationIdSchema.xml'>"
    u"<Functions label='' fdt:name='' help=''>"
    u"\t<StandardFunction fdt:name='Configuration' help='Used this function to parameterize the device' "
    u"functionId='2' printableStandardFunction='0'>"
    u"\t\t<Status toggle='0' checked='0' enabled='1' hidden='0' separator='0'/>"
    u"\t\t<appId:ApplicationId applicationId='fdtOfflineParameterize' />"
    u"\t</StandardFunction>"
    u"\t<StandardFunction fdt:name='OnlineParameterize' help='' functionId='3' printableStandardFunction='0'>"
    u"\t\t<Status toggle='0' checked='0' enabled='0' hidden='0' separator='0'/>"
    u"\t\t<appId:ApplicationId applicationId='fdtOnlineParameterize' />"
    u"\t</StandardFunction></Functions></FDT>";

void SetEnabled(const IXMLDOMDocument2& functions, FunctionId id, bool enabled) {
    CXMLUtilities::SetAttributeValue(
        functions, FormatText(u"//StandardFunction[@functionId='%d']/Status", {static_cast<int32_t>(id)}),
        u"enabled", CConversions::bool_to_string(enabled));
}

} // namespace

void LoadFunctionList(CDTMBase& base) { base.GetFunctionManager().LoadTemplate(Template); }

void AddUserInterfaceFunctions(CDTMBase& base) {
    const auto add = [&base](FunctionId id, std::u16string_view progId) {
        base.GetFunctionManager().RegisterFunction(
            std::make_unique<CFunctionActiveX>(id, progId, base.GetUIManager()));
    };
    add(OfflineParameterize, OfflineControlProgId);
    add(OnlineParameterize, OnlineControlProgId);
}

void UpdateFunctionStatus(CDTMBase& base, const IXMLDOMDocument2& functions) {
    const CUIManager& controls = base.GetUIManager();
    const bool communicating = base.GetStateMachine().IsCommunicationActive();
    SetEnabled(functions, OfflineParameterize, !controls.IsControlRegistered(OfflineControlProgId));
    SetEnabled(functions, OnlineParameterize,
               communicating && !controls.IsControlRegistered(OnlineControlProgId));
}
