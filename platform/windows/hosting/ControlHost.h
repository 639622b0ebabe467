// The frame's side of hosting a control.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/windows/WindowHandler.h"
#include "platform/windows/hosting/OleInterfaces.h"

/// Keeps a control in a window of the frame, filling it, for as long as it exists.
class CControlHost final : private CWindowHandler {
public:
    /// The control has its window afterwards. Throws a COM error when it cannot be hosted.
    CControlHost(HWND window, const ComPtr<IUnknown>& control);
    /// Closes the control's window and lets go of the control.
    ~CControlHost() override;

    /// Null once it has been destroyed.
    HWND ControlWindow() const;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    const ComPtr<IOleObject> m_object;
    const ComPtr<IOleInPlaceObject> m_inPlace;
};
