// The DTM's functions: their list for the frame, their user interfaces and their execution.
#pragma once

#include "dtm/documents/IFunctionManager.h"
#include "dtm/documents/functions/IFunction.h"
#include "platform/threads/CriticalSection.h"
#include "platform/xml/Dom.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class IDTMBaseCallback;
class IDTMNotification;

/// Holds the functions document (DTMFunctionsSchema) and owns the function objects. A function call is a
/// document of the DTMFunctionCallSchema; one that is not gives InvalidXml everywhere. Only the operations of
/// IFunctionManager may be called on another thread than the frame's.
class CFunctionManagerImpl final : public IFunctionManager {
public:
    /// Call it before GetXML and ExecuteFunction; both must be valid as long as these are called.
    void Init(IDTMNotification& sink, IDTMBaseCallback& callback);

    /// Both replace the functions document and translate its text keys. The function objects stay.
    void LoadTemplate(std::u16string_view text);
    void LoadTemplateFromFile(std::u16string_view path);
    /// Error: InvalidKey when the id is taken.
    void RegisterFunction(std::unique_ptr<IFunction> function);
    /// Drops the document and the function objects.
    void Clear();

    /// The functions document for the phase that the frame's document names, with the status that the
    /// function objects and then the callback give. Errors: NotInitialized without a template, InvalidXml.
    std::u16string GetXML(std::u16string_view operationPhase);
    /// Empty without a template.
    IXMLDOMDocument2 GetDocument() const { return m_document; }
    /// Writes what the function objects say into the status attributes that the document has.
    void SetFunctionStatus(OperationPhase phase);
    void CheckFunctionAvailable(int32_t functionId, FunctionUse use) const override;

    /// Executes a command, or offers the call to the callback when no object has its id. Error:
    /// FunctionNotFound for a function that is not enabled, and for a user interface, which the frame opens
    /// itself.
    void ExecuteFunction(std::u16string_view invokeId, std::u16string_view functionCall);
    std::u16string FindActiveXProgId(std::u16string_view functionCall) const override;
    /// The control's class id, without braces. Errors: FunctionNotFound, InvalidProgId.
    std::u16string FindActiveXClassId(std::u16string_view functionCall) const;

    std::u16string CreateFunctionCall(int32_t functionId, FunctionCheck check, OperationPhase phase,
                                      ApplicationId applicationId) const override;
    /// The same, with the check whether the function is printable.
    std::u16string CreatePrintFunctionCall(int32_t functionId, FunctionCheck check, OperationPhase phase,
                                           ApplicationId applicationId) const;

    /// NotSupported when the document names no phase. Error: InvalidXml for a document of another schema.
    static OperationPhase GetOperationPhase(std::u16string_view operationPhase);
    /// 0 when the call names none.
    static int32_t GetFunctionId(std::u16string_view functionCall);

private:
    IFunction* FindFunction(int32_t functionId) const;
    void OfferToCallback(int32_t functionId, std::u16string_view invokeId);

    std::map<int32_t, std::unique_ptr<IFunction>> m_functions;
    mutable CriticalSection m_section;
    IXMLDOMDocument2 m_document; // guarded by m_section
    IDTMNotification* m_sink = nullptr;
    IDTMBaseCallback* m_callback = nullptr;
};
