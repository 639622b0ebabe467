// How the frame drives the life of a DTM.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/fdt/IFdtContainer.h"

/// The methods return S_OK and report success in `result`. String arguments are XML documents unless their
/// name says otherwise.
struct IDtm : IDispatch {
    static constexpr GUID iid = MakeGuid("036D1481-387B-11D4-86E1-00E0987270B9");

    /// The tag names the instance in the frame's project.
    virtual HRESULT Environment(BSTR systemTag, IFdtContainer* container, VARIANT_BOOL* result) = 0;
    virtual HRESULT InitNew(BSTR deviceType, VARIANT_BOOL* result) = 0;
    virtual HRESULT Config(BSTR userInfo, VARIANT_BOOL* result) = 0;
    virtual HRESULT SetCommunication(IFdtCommunication* communication, VARIANT_BOOL* result) = 0;
    virtual HRESULT PrepareToRelease(VARIANT_BOOL* result) = 0;
    virtual HRESULT PrepareToReleaseCommunication(VARIANT_BOOL* result) = 0;
    virtual HRESULT ReleaseCommunication(VARIANT_BOOL* result) = 0;
    virtual HRESULT PrepareToDelete(VARIANT_BOOL* result) = 0;
    virtual HRESULT SetLanguage(int32_t languageId, VARIANT_BOOL* result) = 0;
    virtual HRESULT GetFunctions(BSTR operationPhase, BSTR* functions) = 0;
    virtual HRESULT InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* result) = 0;
    virtual HRESULT PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* result) = 0;

protected:
    ~IDtm() = default;
};
