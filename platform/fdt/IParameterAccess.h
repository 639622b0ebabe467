// How the DTM's user interfaces read and change parameters.
#pragma once

#include "platform/com/Dispatch.h"

/// The view mode is a ViewMode: it names the data set. Work with the device is only queued; notifications
/// tell its outcome.
struct IParameterAccess : IDispatch {
    static constexpr GUID iid = MakeGuid("DA3367B7-D428-4EC1-B193-ADE5705DCC33");

    virtual HRESULT GetLayoutDescription(BSTR progId, int32_t viewMode, BSTR* layout) = 0;
    virtual HRESULT GetViewDataEx(BSTR progId, int32_t viewMode, int32_t viewId, BSTR* viewData) = 0;
    /// The request lists the controls of a view; the answer has one `ControlData` for each.
    virtual HRESULT GetViewData(int32_t viewMode, BSTR request, BSTR* viewData) = 0;
    virtual HRESULT GetParameterDescription(int32_t viewMode, int32_t parameterId, int32_t* kind,
                                            BSTR* description) = 0;
    /// The error text is empty when the value was accepted; the pointer may be null.
    virtual HRESULT SetEngineeringValue(int32_t viewMode, int32_t parameterId, BSTR value,
                                        BSTR* errorText) = 0;
    /// The key names the request for a later cancel. The last two arguments are ignored.
    virtual HRESULT RequestParameterRead(int32_t viewMode, BSTR key, int32_t parameterId, int32_t,
                                         int32_t) = 0;
    /// Answers E_NOTIMPL.
    virtual HRESULT RequestParameterWrite(int32_t viewMode, BSTR key, int32_t parameterId) = 0;
    virtual HRESULT CancelParameterReads(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) = 0;
    virtual HRESULT CancelParameterWrites(BSTR key, VARIANT_BOOL all, VARIANT_BOOL* done) = 0;
    /// The action is an EditSessionAction, which says what the data are.
    virtual HRESULT ManageEditSession(int32_t viewMode, int32_t action, BSTR data,
                                      VARIANT_BOOL* accepted) = 0;
    /// Leaves the view mode as it is for a function that has none.
    virtual HRESULT GetViewMode(BSTR functionCall, int32_t* viewMode) = 0;
    virtual HRESULT GetLayoutDescriptionEx(BSTR progId, int32_t viewMode, int32_t viewId, BSTR* layout) = 0;

protected:
    ~IParameterAccess() = default;
};
