#include "ui/framework/controls/displays/FdtButtonControl.h"

#include "ui/framework/IUIController.h"
#include "ui/framework/events/ActionEvent.h"

void CFdtButtonControl::AttachToDialogItems(HWND button) {
    SetAttached();
    SubclassWindow(button);
}

void CFdtButtonControl::UpdateFromXml(const IXMLDOMNode& controlData) {
    ReadTooltip(controlData, Handle());
    ReadEnabled(controlData);
    ReadLabel(controlData);
}

bool CFdtButtonControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                             LRESULT& /*result*/) {
    if (message != OCM_COMMAND || CommandCode(wParam) != BN_CLICKED)
        return false;
    if (IUIController* controller = GetController()) {
        CActionEvent event(m_actionId);
        event.SetTag(GetTag());
        // The action may delete this control.
        controller->FireEvent(event);
    }
    return true;
}
