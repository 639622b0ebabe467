// The frame of every user interface: what a control does with its window and with the DTM.
#pragma once

#include "platform/fdt/IDtmActiveXControl.h"
#include "ui/framework/KeyboardNavigator.h"
#include "ui/framework/UIController.h"
#include "ui/framework/activex/DeferredUpdate.h"
#include "ui/framework/activex/FrameAreas.h"
#include "ui/framework/layouts/LayoutDescriptionParser.h"
#include "ui/framework/texts/TextProvider.h"
#include "ui/framework/utilities/Registrations.h"

#include <deque>

class IUIEditModel;

/// Owns the areas, the controller, the texts and the keyboard navigation. CActiveXControl joins it with a
/// window and an edit model. Only the thread of the frame application may call it, and no exception leaves
/// the three methods that answer an HRESULT.
class CFdtActiveXImpl {
public:
    CFdtActiveXImpl();
    CFdtActiveXImpl(const CFdtActiveXImpl&) = delete;
    CFdtActiveXImpl& operator=(const CFdtActiveXImpl&) = delete;
    /// Does not unregister: the frame application calls PrepareToRelease first.
    virtual ~CFdtActiveXImpl() = default;

    void SetControlProgId(std::u16string_view progId) { m_controlProgId = progId; }
    /// Not owned; null detaches it.
    void SetEditModel(IUIEditModel* editModel) { m_editModel = editModel; }

    /// Registers with the DTM, asks for the lock of its data set and builds the user interface, at once or as
    /// soon as there is a window. The result is true when the control has registered; without the lock it is
    /// read-only. After a failure it is unregistered again and the lock is given back. A second Init is
    /// refused.
    HRESULT Init(BSTR invokeId, BSTR functionCall, IDtm* dtm, VARIANT_BOOL* result);
    /// The result is false, and nothing is released, when the edit model refuses.
    HRESULT PrepareToRelease(VARIANT_BOOL* result);
    /// Delivers a notification of the DTM, also inside an event.
    HRESULT UpdateUI(int32_t kind, const VARIANT& text);

protected:
    virtual void InitializeUI();
    /// What cannot be read stays as it is.
    virtual void ReadDtmInfo();
    virtual ComPtr<IUnknown> GetControllingUnknown() = 0;
    /// The control's window; null while it has none.
    virtual HWND GetHwnd() const = 0;

    /// The start of the message map of the control's window.
    bool ProcessFrameMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result);

    /// From now on, a notification that arrives inside an event waits in the message queue. It is lost when
    /// the event is still running at its turn, so this suits only a control whose events open no dialogs.
    void DeferUpdatesInEvents() { m_deferUpdates = true; }

private:
    void Register();
    void StartUserInterface();
    /// Ends the edit model's work, unregisters and lets go of the DTM. A step that fails is logged and does
    /// not keep the others from running.
    void Disconnect();
    void Unregister(const ComPtr<IUnknown>& dtm);
    std::u16string GetDtmInfo() const;

    void OnInitDialog();
    void OnSize() const;
    void OnDestroy();
    void OnDeferredUpdate();
    void ApplySplitterPosition() const;

    ComPtr<IUnknown> m_dtm;
    std::u16string m_invokeId;
    std::u16string m_functionCall;
    std::u16string m_controlProgId;
    bool m_registered = false;
    bool m_dataSetLocked = false;
    /// Init came before the window.
    bool m_waitingForWindow = false;
    bool m_toolTipHookInstalled = false;

    IUIEditModel* m_editModel = nullptr;
    /// The edit model has had its Init and is owed its Release.
    bool m_editModelStarted = false;

    bool m_deferUpdates = false;
    std::deque<CDeferredUpdate> m_deferredUpdates;

    CTextProvider m_textProvider;
    Registration m_validatorTexts;
    CKeyboardNavigator m_keyboardNavigator;
    CLayoutDescriptionParser m_layoutParser;
    CFrameAreas m_areas;
    /// The last member, so that its views go before what they use.
    CUIController m_controller;
};
