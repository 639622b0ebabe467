#include "dtm/documents/functions/FunctionManagerImpl.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/Translator.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/IDTMBaseCallback.h"
#include "dtm/documents/functions/FunctionCall.h"
#include "dtm/documents/functions/IFunctionActiveXInfo.h"
#include "dtm/documents/functions/IFunctionCommand.h"
#include "platform/com/Classes.h"
#include "platform/com/Variant.h"

namespace {
/// Selects the entries of a function in the functions document.
std::u16string PatternOf(int32_t functionId) {
    return u"//*[@functionId='" + CConversions::long_to_string(functionId) + u"']";
}

bool IsSet(const IXMLDOMNode& entry, std::u16string_view pattern) {
    return CXMLUtilities::GetNodeValue(entry, pattern) == u"1";
}
} // namespace

void CFunctionManagerImpl::Init(IDTMNotification& sink, IDTMBaseCallback& callback) {
    m_sink = &sink;
    m_callback = &callback;
}

void CFunctionManagerImpl::LoadTemplate(std::u16string_view text) {
    const CAutoLock lock(m_section);
    PassOnErrors([&] {
        m_document = GetXMLLoader().LoadFromString(text);
        CTranslator::TranslateAttributeValues(m_document);
    });
}

void CFunctionManagerImpl::LoadTemplateFromFile(std::u16string_view path) {
    const CAutoLock lock(m_section);
    PassOnErrors([&] {
        m_document = GetXMLLoader().LoadFromFile(path, Validation::Off);
        CTranslator::TranslateAttributeValues(m_document);
    });
}

void CFunctionManagerImpl::RegisterFunction(std::unique_ptr<IFunction> function) {
    const int32_t id = function->GetFunctionId();
    if (!m_functions.try_emplace(id, std::move(function)).second)
        throw CBaseException(ErrorCode::InvalidKey);
}

void CFunctionManagerImpl::Clear() {
    const CAutoLock lock(m_section);
    m_functions.clear();
    m_document = {};
}

std::u16string CFunctionManagerImpl::GetXML(std::u16string_view operationPhase) {
    const CAutoLock lock(m_section);
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return PassOnErrors([&] {
        const OperationPhase phase = GetOperationPhase(operationPhase);
        SetFunctionStatus(phase);
        if (m_callback)
            m_callback->Callback_UpdateFunctions(m_document, phase);
        return m_document.xml();
    });
}

void CFunctionManagerImpl::SetFunctionStatus(OperationPhase phase) {
    const CAutoLock lock(m_section);
    for (const auto& [id, function] : m_functions) {
        for (const IXMLDOMNode& entry : m_document.selectNodes(PatternOf(id))) {
            const auto set = [&entry](std::u16string_view pattern, bool value) {
                SetNodeValueByXPath(entry, pattern, CConversions::bool_to_string(value));
            };
            set(u"Status/@enabled", function->IsAvailable(phase));
            set(u"Status/@visible", function->IsVisible(phase));
            set(u"Status/@checked", function->IsChecked(phase));
        }
    }
}

void CFunctionManagerImpl::CheckFunctionAvailable(int32_t functionId, FunctionUse use) const {
    const CAutoLock lock(m_section);
    const bool available = LogErrors(false, [&] {
        const IXMLDOMNode entry = m_document.selectSingleNode(PatternOf(functionId));
        if (!entry)
            return false;
        if (use == FunctionUse::Print)
            return IsSet(entry, u"./@printable") || IsSet(entry, u"./@printableStandardFunction");
        return IsSet(entry, u"./Status/@enabled");
    });
    if (!available)
        throw CBaseException(ErrorCode::FunctionNotFound, CConversions::long_to_string(functionId));
}

void CFunctionManagerImpl::ExecuteFunction(std::u16string_view invokeId, std::u16string_view functionCall) {
    const int32_t id = GetFunctionId(functionCall);
    CheckFunctionAvailable(id, FunctionUse::Execute);

    IFunction* function = FindFunction(id);
    if (dynamic_cast<IFunctionActiveXInfo*>(function))
        throw CBaseException(ErrorCode::FunctionNotFound,
                             CConversions::long_to_string(id) + u" (is user interface!)");
    if (auto* command = dynamic_cast<IFunctionCommand*>(function))
        command->Execute(invokeId, m_sink);
    else
        OfferToCallback(id, invokeId);
}

void CFunctionManagerImpl::OfferToCallback(int32_t functionId, std::u16string_view invokeId) {
    bool succeeded = false;
    bool handled = false;
    std::u16string errorText;
    CBaseException error = KeepError([&] {
        if (m_callback)
            succeeded = m_callback->Callback_ExecuteFunction(functionId, invokeId, errorText, handled);
    });
    // The frame waits for the end of the call, also when the callback has thrown.
    if (!handled && m_sink)
        m_sink->SignalFunctionFinished(invokeId, succeeded);
    if (error.IsSet())
        error.Throw();
}

std::u16string CFunctionManagerImpl::FindActiveXProgId(std::u16string_view functionCall) const {
    const auto* control = dynamic_cast<IFunctionActiveXInfo*>(FindFunction(GetFunctionId(functionCall)));
    if (!control)
        throw CBaseException(ErrorCode::FunctionNotFound, std::u16string(functionCall));
    return control->GetProgId();
}

std::u16string CFunctionManagerImpl::FindActiveXClassId(std::u16string_view functionCall) const {
    const std::u16string progId = FindActiveXProgId(functionCall);
    CLSID classId;
    if (FAILED(CLSIDFromProgID(progId, classId)))
        throw CBaseException(ErrorCode::InvalidProgId, progId);
    const std::u16string braced = StringFromCLSID(classId);
    return braced.substr(1, braced.size() - 2);
}

std::u16string CFunctionManagerImpl::CreateFunctionCall(int32_t functionId, FunctionCheck check,
                                                        OperationPhase phase,
                                                        ApplicationId applicationId) const {
    if (check == FunctionCheck::On)
        CheckFunctionAvailable(functionId, FunctionUse::Execute);
    return WriteFunctionCall(functionId, phase, applicationId);
}

std::u16string CFunctionManagerImpl::CreatePrintFunctionCall(int32_t functionId, FunctionCheck check,
                                                             OperationPhase phase,
                                                             ApplicationId applicationId) const {
    if (check == FunctionCheck::On)
        CheckFunctionAvailable(functionId, FunctionUse::Print);
    return WriteFunctionCall(functionId, phase, applicationId);
}

OperationPhase CFunctionManagerImpl::GetOperationPhase(std::u16string_view operationPhase) {
    return PassOnErrors([&] {
        const auto document = GetXMLLoader().LoadFromString(operationPhase);
        GetXMLLoader().CheckNamespace(document, u"x-schema:FDTOperationPhaseSchema.xml");
        return StringToOperationPhase(CXMLUtilities::GetNodeValue(document, u"//@operationPhase"));
    });
}

int32_t CFunctionManagerImpl::GetFunctionId(std::u16string_view functionCall) {
    return PassOnErrors([&] {
        const auto document = GetXMLLoader().LoadFromString(functionCall, Validation::On);
        GetXMLLoader().CheckNamespace(document, u"x-schema:DTMFunctionCallSchema.xml");
        const IXMLDOMNode id = document.selectSingleNode(u"//@func:functionId");
        return id ? Variant(id.text()).As(VT_I4).Get().lVal : 0;
    });
}

IFunction* CFunctionManagerImpl::FindFunction(int32_t functionId) const {
    const auto found = m_functions.find(functionId);
    return found == m_functions.end() ? nullptr : found->second.get();
}
