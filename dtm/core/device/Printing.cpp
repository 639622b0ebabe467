#include "dtm/core/device/Printing.h"

#include "dtm/DeviceModel/description/IDocumentationService.h"
#include "dtm/DeviceModel/exchange/IIdentificationService.h"
#include "dtm/core/CoreContext.h"
#include "dtm/core/UserInterfaces.h"
#include "dtm/core/device/IdentityCheck.h"
#include "dtm/core/worker/CommandWorker.h"
#include "dtm/documents/functions/FunctionCall.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "dtm/fdtbase/DTMBase.h"

std::u16string CPrinting::GetDocumentation(std::u16string_view functionCall) {
    CDTMBase& base = m_context.Base();
    base.GetDTMStatus().VerifyCondition(DTMCondition::Documentation);
    base.GetFunctionManager().CheckFunctionAvailable(GetFunctionIdFromFunctionCall(functionCall),
                                                     FunctionUse::Print);
    return m_worker
        .RunAndWait(
            {.command = Command::Print, .data = std::u16string(functionCall), .user = m_context.User()},
            QueueEnd::Front)
        .value_or(std::u16string());
}

std::u16string CPrinting::HandlePrintRequest(const CommandRequest& request) const {
    const bool online =
        GetFunctionIdFromFunctionCall(request.data) == OnlineParameterize && IsOurDeviceConnected();
    return m_context.Documentation().GetDocumentationForFunctionCall(
        request.data, online ? UploadBeforePrint::Yes : UploadBeforePrint::No, request.user);
}

bool CPrinting::IsOurDeviceConnected() const {
    const DeviceState state = m_identity.GetState();
    return state == DeviceState::Unchecked
               ? m_identity.Identify() == DeviceIdentity::Expected
               : state == DeviceState::Confirmed && m_identity.IdentifyAfterLoss() != DeviceIdentity::Other;
}
