// Shows the dialogs of a device method that the DTM runs, and sends the user's answers back.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IMethodInteraction.h"
#include "platform/xml/Dom.h"

class CActionEvent;
class CUIEventBase;
class IUIController;

/// The generic view that shows the present dialog of a method.
constexpr int32_t METHOD_VIEW_ID = 999999;

/// A member of the edit model, which offers it every notification and every event first. While a method runs,
/// the tree and the toolbar are hidden and the action buttons disabled; its end puts all back as it was. What
/// the user enters goes into the dialog's document, and reaches the DTM with the next click on one of its
/// buttons.
class CMethodProxy {
public:
    /// The controller is not owned. A DTM that runs no methods is no error until one is started.
    void Initialize(IUIController* controller, const ComPtr<IUnknown>& dtm);
    /// Tells the DTM which control asks.
    void SetControlIdentifier(std::u16string_view identifier) { m_controlIdentifier = identifier; }

    /// Nothing happens while a method runs, or when the DTM refuses. A failed call throws its COM error.
    void StartMethod(std::u16string_view method);
    /// Gets ready for the pages of a method that the DTM starts by itself.
    void BeginMethodDialog();
    bool IsMethodActive() const { return m_methodActive; }
    /// For a control that is being released: nothing is put back. A failed call throws its COM error.
    void AbortMethod();

    /// True when the notification was meant for the proxy.
    bool OnUpdateUI(int32_t kind, std::u16string_view text);
    /// True when the event came from a dialog and is dealt with. Never throws.
    bool OnUIEvent(CUIEventBase& event);

    /// The dialog is both the layout description and the view data. False when no method runs; during one, a
    /// text that is no XML throws the COM error E_POINTER.
    bool ShowMethodView(std::u16string_view dialog);
    void SetDialogValue(std::u16string_view tag, std::u16string_view value);
    bool HasDialogButtons() const;
    void FocusView(int32_t viewId) const;

private:
    void EnterMethod();
    void Restore();
    void SetUserLevel(std::u16string_view userLevel) const;
    void EnableActionButtons(bool enable) const;
    void Answer(const CActionEvent& click);

    IUIController* m_controller = nullptr;
    ComPtr<IMethodInteraction> m_methodInteraction;
    std::u16string m_controlIdentifier;
    bool m_methodActive = false;
    /// The method was entered by BeginMethodDialog.
    bool m_dialogSequence = false;
    IXMLDOMDocument2 m_dialog;

    // As the method found them.
    int32_t m_previousView = 0;
    bool m_navigationWasHidden = false;
    std::u16string m_previousUserLevel;
};
