// What the controls without label, state icon and unit have in common.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/controls/FdtControlBase.h"

/// Handle() is the control's one window.
class CSingleWindowControl : public CFdtControlBase, public CWindowHandler {
public:
    /// Leaves the item of a dialog template alone.
    void DestroyControl() final;
    /// The text of the window.
    void SetLabel(std::u16string_view label) override { SetWindowText(Handle(), label); }

protected:
    CSingleWindowControl(int32_t controlId, IApplicationView* view, IUIController* controller, SIZE size)
        : CFdtControlBase(controlId, view, controller, {.control = size}) {}

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    std::vector<HWND> GetWindows() const final { return {Handle()}; }

    /// At the view's top left corner, in the control's size.
    void CreateInView(WindowClass windowClass, DWORD style = 0, DWORD exStyle = 0);
    /// Changes nothing without a `label` attribute.
    void ReadLabel(const IXMLDOMNode& controlData);
};
