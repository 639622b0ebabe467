// The interfaces through which a frame puts a control into one of its windows. They have the operations that
// this takes and no others, and are called on the thread of the windows only.
#pragma once

#include "platform/com/Unknown.h"
#include "platform/threads/Messages.h"
#include "platform/windows/Geometry.h"

/// Extents are in HIMETRIC, hundredths of a millimetre, at 96 pixels to the inch.
constexpr SIZE PixelsToHiMetric(SIZE pixels) {
    return {(pixels.cx * 2540 + 48) / 96, (pixels.cy * 2540 + 48) / 96};
}
constexpr SIZE HiMetricToPixels(SIZE extent) {
    const auto pixels = [](int64_t length) { return static_cast<LONG>((length * 96 + 1270) / 2540); };
    return {pixels(extent.cx), pixels(extent.cy)};
}

constexpr LONG OLEIVERB_PRIMARY = 0;
constexpr LONG OLEIVERB_SHOW = -1;
constexpr LONG OLEIVERB_HIDE = -3;
constexpr LONG OLEIVERB_UIACTIVATE = -4;
constexpr LONG OLEIVERB_INPLACEACTIVATE = -5;

/// Of the control, and of the frame's site: there it answers the window that is to be the control's parent.
struct IOleWindow : IUnknown {
    static constexpr GUID iid = MakeGuid("00000114-0000-0000-C000-000000000046");

    /// E_FAIL while there is no window.
    virtual HRESULT GetWindow(HWND* window) = 0;

protected:
    ~IOleWindow() = default;
};

/// The frame's place for one control.
struct IOleClientSite : IUnknown {
    static constexpr GUID iid = MakeGuid("00000118-0000-0000-C000-000000000046");

protected:
    ~IOleClientSite() = default;
};

struct IOleObject : IUnknown {
    static constexpr GUID iid = MakeGuid("00000112-0000-0000-C000-000000000046");

    /// The control holds the site until it is given another, or null.
    virtual HRESULT SetClientSite(IOleClientSite* site) = 0;
    /// OLEIVERB_HIDE hides the window. The other verbs show it, after creating it in the site's window at the
    /// rectangle or, without one, in the size of the extent.
    virtual HRESULT DoVerb(LONG verb, const RECT* rect) = 0;
    /// Destroys the window.
    virtual HRESULT Close() = 0;
    virtual HRESULT GetExtent(SIZE* extent) = 0;
    virtual HRESULT SetExtent(const SIZE* extent) = 0;

protected:
    ~IOleObject() = default;
};

struct IOleInPlaceObject : IOleWindow {
    static constexpr GUID iid = MakeGuid("00000113-0000-0000-C000-000000000046");

    /// Destroys the window.
    virtual HRESULT InPlaceDeactivate() = 0;
    /// In the client coordinates of the site's window.
    virtual HRESULT SetObjectRects(const RECT* rect) = 0;

protected:
    ~IOleInPlaceObject() = default;
};
