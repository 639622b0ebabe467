// A button in a view that raises an action.
#pragma once

#include "ui/framework/controls/displays/SingleWindowControl.h"

/// A click fires a CActionEvent with the action id and the control's tag.
class CFdtButtonControl final : public CSingleWindowControl {
public:
    CFdtButtonControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {75, 25}) {}

    std::u16string GetControlType() const override { return u"FdtButtonControl"; }
    void CreateControl() override { CreateInView(WindowClass::Button, WS_TABSTOP); }
    /// A push button or a check box.
    void AttachToDialogItems(HWND button);
    void UpdateFromXml(const IXMLDOMNode& controlData) override;
    void RefreshEnabled() override { EnableWindow(Handle(), IsEditable()); }

    void SetActionId(int32_t actionId) { m_actionId = actionId; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    int32_t m_actionId = -1;
};
