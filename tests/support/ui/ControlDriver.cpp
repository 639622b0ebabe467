#include "tests/support/ui/ControlDriver.h"

#include "frame/host/Documents.h"
#include "frame/host/Frame.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/fdt/IUpdateUI.h"
#include "tests/support/Modules.h"

#include <gtest/gtest.h>

ControlDriver::ControlDriver(ViewMode view, Host::Frame& frame, HWND desktop, POINT origin,
                             std::function<void(DWORD)> turnClock)
    : ShownControl([this] { return m_host ? m_host->ControlWindow() : nullptr; }, std::move(turnClock))
    , m_view(view)
    , m_frame(frame)
    , m_desktop(desktop)
    , m_origin(origin) {}

void ControlDriver::Open() {
    const bool online = m_view == OnlineView;
    CheckError(RegisterLibrary(ModulePath(online ? u"VANTORDTMGUI.dll" : u"VANTOROFFLINEGUI.dll")));
    m_control = CreateInstance<IDtmActiveXControl>(online ? u"VANTORDTMGUI.PressureConfigView"
                                                          : u"VANTOROFFLINEGUI.PressureConfig");
    SIZE extent;
    CheckError(m_control.As<IOleObject>()->GetExtent(&extent));
    m_site = CreateWindowEx(
        m_desktop, {.exStyle = WS_EX_CONTROLPARENT, .rect = MakeRect(m_origin, HiMetricToPixels(extent))});
    m_host.emplace(m_site, m_control.As<IUnknown>());

    VARIANT_BOOL initialized = VARIANT_FALSE;
    CheckError(m_control->Init(Bstr(InvokeId()).Get(), Bstr(Host::FunctionCallDocument(online ? 3 : 2)).Get(),
                               m_frame.Dtm().Get(), &initialized));
    EXPECT_EQ(initialized, VARIANT_TRUE);
    Wait();
}

bool ControlDriver::Close() {
    if (const auto control = m_control) {
        VARIANT_BOOL released = VARIANT_FALSE;
        EXPECT_EQ(control->PrepareToRelease(&released), S_OK);
        if (released == VARIANT_FALSE)
            return false;
    }
    Destroy();
    return true;
}

void ControlDriver::Destroy() {
    m_host.reset();
    m_control = {};
    DestroyWindow(std::exchange(m_site, nullptr));
}

void ControlDriver::Notify(int32_t kind, std::u16string_view text) const {
    EXPECT_EQ(m_control.As<IUpdateUI>()->Notify(kind, Variant(text).Get()), S_OK);
    Wait();
}
