// Shows the pages of a device method in the online control, with a wizard's buttons.
#pragma once

#include "platform/fdt/IMethodInteraction.h"
#include "platform/xml/Dom.h"
#include "ui/pages/PageContext.h"

class CActionEvent;
class CUIEventBase;
class IUIController;

/// What the DTM sends about a running method.
namespace MethodNotification {
enum Kind : int32_t {
    DisableButtons = 1702,
    EnableButtons = 1703,
    LastStep = 1704,
    CheckLoopCurrent = 1705,
    /// The page: both its layout description and its view data.
    ShowPage = 5000,
    Ended = 5001,
};
} // namespace MethodNotification

/// The edit model offers it the DTM's notifications and, while a method runs, hands it every event. Unlike
/// the framework's CMethodProxy it writes the user's entries to the parameters too.
///
/// This transmitter has no device methods: its wizards are pages. So nothing in the control calls
/// BeginMethod.
class COnlineMethodProxy {
public:
    static constexpr int32_t NextAction = 286;

    /// How the loop test page is told of the method's end.
    enum class Result : bool { Plain, Ok };

    COnlineMethodProxy(IUIController& controller, const PageContext& context);

    /// For a method that the DTM has started. The view is activated again at its end.
    void BeginMethod(int32_t returnView, Result result = Result::Plain);
    /// Nothing is put back. A failed call throws its COM error.
    void AbortMethod();
    bool IsMethodRunning() const { return m_running; }
    /// Whether the cyclic refresh may start again.
    bool IsRefreshAllowed() const { return m_refreshAllowed; }

    void OnUpdateUI(int32_t kind, std::u16string_view text);
    /// True when the event was dealt with.
    bool OnUIEvent(CUIEventBase& event);

private:
    void ShowMethodView(std::u16string_view page);
    void UpdateMethodView() const;
    void EndMethod();
    bool IsLoopCurrentFixed() const;

    void AddWizardButtons() const;
    bool TakeEntry(CUIEventBase& event) const;
    void Answer(const CActionEvent& click) const;
    void WriteParameter(std::u16string_view tag, std::u16string_view value) const;
    /// Throws the COM error E_POINTER when the page has no such value.
    void SetMethodValue(std::u16string_view tag, std::u16string_view value) const;

    IUIController& m_controller;
    const PageContext m_context;
    const ComPtr<IMethodInteraction> m_methodInteraction;

    bool m_running = false;
    bool m_refreshAllowed = true;
    bool m_buttonsEnabled = true;
    bool m_lastStep = false;
    bool m_checkLoopCurrent = false;
    int32_t m_returnView = 0;
    Result m_result = Result::Plain;
    IXMLDOMDocument2 m_page;
};
