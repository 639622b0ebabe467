// One of the two real controls, loaded from its module by the test itself.
#pragma once

#include "platform/fdt/EditSession.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/windows/hosting/ControlHost.h"
#include "tests/support/ui/ShownControl.h"

#include <optional>

namespace Host {
class Frame;
}

/// Does for the control what a frame does, through COM alone.
class ControlDriver : public ShownControl {
public:
    /// The control will stand at the origin, in the size of its extent. The function moves the time on.
    ControlDriver(ViewMode view, Host::Frame& frame, HWND desktop, POINT origin,
                  std::function<void(DWORD milliseconds)> turnClock);

    /// Registers the module, creates the control by its ProgID and initialises it.
    void Open();
    /// As the frame closes it. False, and it stays, when it refuses.
    bool Close();
    /// Takes the window away without asking.
    void Destroy();
    std::u16string_view InvokeId() const { return m_view == OnlineView ? u"online" : u"offline"; }
    const ComPtr<IDtmActiveXControl>& Object() const { return m_control; }
    /// As if the DTM had sent it.
    void Notify(int32_t kind, std::u16string_view text = {}) const;

private:
    const ViewMode m_view;
    Host::Frame& m_frame;
    const HWND m_desktop;
    const POINT m_origin;
    HWND m_site = nullptr;
    ComPtr<IDtmActiveXControl> m_control;
    std::optional<CControlHost> m_host;
};
