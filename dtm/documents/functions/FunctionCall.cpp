#include "dtm/documents/functions/FunctionCall.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/documents/Elements.h"

std::u16string WriteFunctionCall(int32_t functionId, std::optional<OperationPhase> phase,
                                 ApplicationId applicationId) {
    const auto document = GetXMLLoader().LoadFromString(
        u"<?xml version='1.0'?><FDT xmlns='x-schema:DTMFunctionCallSchema.xml' "
        u"xmlns:func='x-schema:DTMFunctionsSchema.xml' xmlns:appId='x-schema:FDTApplicationIdSchema.xml' "
        u"xmlns:ops='x-schema:FDTOperationPhaseSchema.xml' ></FDT>");
    IXMLDOMNode call = AddElement(document.documentElement(), u"FDTFunctionCall",
                                  {{u"func:functionId", CConversions::long_to_string(functionId)}});
    if (phase)
        call.setAttribute(u"ops:operationPhase", OperationPhaseToString(*phase));
    if (applicationId != ApplicationId::None)
        AddElement(call, u"appId:ApplicationId", {{u"applicationId", ApplicationIdToString(applicationId)}});
    return document.xml();
}

int32_t GetFunctionIdFromFunctionCall(std::u16string_view functionCall) {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(functionCall, Validation::On);
    return CConversions::to_long(
        CXMLUtilities::GetAttributeValue(document, u"//FDTFunctionCall", u"functionId", Required::Yes));
}
