// What the DTM does for its own user interfaces.
#pragma once

#include "platform/com/Dispatch.h"
#include "platform/fdt/IDtmActiveXControl.h"

/// GetDTMInfo, GetItem and SetItem fail with the HRESULT of an error code and leave error information.
struct IDTMBaseServices : IDispatch {
    static constexpr GUID iid = MakeGuid("70EBB744-50D3-41DE-A132-2E4A967D6B4A");

    /// Asks the frame to close the user interface; returns at once.
    virtual HRESULT CloseRequest(BSTR invokeId) = 0;
    /// "##" and the key when the language has no text for it.
    virtual HRESULT GetText(BSTR key, BSTR* text) = 0;
    virtual HRESULT LockDataSet(VARIANT_BOOL* locked) = 0;
    virtual HRESULT UnlockDataSet(VARIANT_BOOL* unlocked) = 0;
    virtual HRESULT GetVersionInfo(BSTR* version) = 0;
    /// A `DTMInfo` element.
    virtual HRESULT GetDTMInfo(BSTR* info) = 0;
    /// DtmItem (DtmWords.h) has the names. An unknown one gives an empty value.
    virtual HRESULT GetItem(BSTR name, VARIANT* value) = 0;
    virtual HRESULT SetItem(BSTR name, VARIANT value, VARIANT_BOOL* result) = 0;
    /// The result is that of the lock, when one is asked for; the control is registered either way.
    virtual HRESULT RegisterActiveXControl(BSTR progId, BSTR invokeId, IDtmActiveXControl* control,
                                           VARIANT_BOOL lockDataSet, VARIANT_BOOL* result) = 0;
    virtual HRESULT UnregisterActiveXControl(BSTR invokeId, VARIANT_BOOL unlockDataSet,
                                             VARIANT_BOOL* result) = 0;

protected:
    ~IDTMBaseServices() = default;
};
