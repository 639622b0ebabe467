/*
 * Puts a control into a window of the frame and keeps it filling that window. The constructor
 * hands the control a Site, from which the control learns its parent window during activation.
 * After that, each WM_SIZE of the subclassed window is passed on as a new rectangle.
 */
#include "platform/windows/hosting/ControlHost.h"

#include "platform/com/Object.h"

namespace {

class Site final : public ComObject<IOleClientSite, IOleWindow> {
public:
    explicit Site(HWND window)
        : m_window(window) {}

    HRESULT GetWindow(HWND* window) override {
        if (!window)
            return E_POINTER;
        *window = m_window;
        return IsWindow(m_window) ? S_OK : E_FAIL;
    }

private:
    const HWND m_window;
};

} // namespace

CControlHost::CControlHost(HWND window, const ComPtr<IUnknown>& control)
    : m_object(control.As<IOleObject>())
    , m_inPlace(control.As<IOleInPlaceObject>()) {
    if (!m_object || !m_inPlace)
        throw _com_error(E_NOINTERFACE);
    const RECT rect = GetClientRect(window);
    // Must come before DoVerb, which needs the site to find the parent.
    CheckError(m_object->SetClientSite(MakeObject<Site>(window).Get()));
    CheckError(m_object->DoVerb(OLEIVERB_INPLACEACTIVATE, &rect));
    SubclassWindow(window);
}

CControlHost::~CControlHost() {
    // The window goes first, while the control still has its site; then the site is released.
    m_object->Close();
    m_object->SetClientSite(nullptr);
}

HWND CControlHost::ControlWindow() const {
    HWND window = nullptr;
    m_inPlace->GetWindow(&window);
    return window;
}

bool CControlHost::ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) {
    if (message == WM_SIZE) {
        const RECT rect = GetClientRect(Handle());
        m_inPlace->SetObjectRects(&rect);
    }
    // WM_SIZE is only observed, not taken.
    return false;
}
