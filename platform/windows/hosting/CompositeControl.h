// The base of a COM control whose window is a dialog.
#pragma once

#include "platform/com/Object.h"
#include "platform/com/PersistStorage.h"
#include "platform/com/PersistStreamInit.h"
#include "platform/windows/Guard.h"
#include "platform/windows/WindowHandler.h"
#include "platform/windows/hosting/OleInterfaces.h"

/// Offers the named interfaces and those that hosting takes. It always has a window of its own while it is
/// active, and persists nothing but its extent. The derived class writes the message map, which ends with
/// ReflectNotifications, and GetClassID.
template <class... Interfaces>
class CCompositeControl
    : public ComObject<Interfaces..., IOleObject, IOleInPlaceObject, IPersistStreamInit, IPersistStorage>,
      public CWindowHandler {
    using Object =
        ComObject<Interfaces..., IOleObject, IOleInPlaceObject, IPersistStreamInit, IPersistStorage>;

public:
    // Only stored here. Activate asks the site for the parent window, so it must be set before a
    // verb that creates the window.
    HRESULT SetClientSite(IOleClientSite* site) override {
        m_site = site;
        return S_OK;
    }

    HRESULT DoVerb(LONG verb, const RECT* rect) override {
        if (verb == OLEIVERB_HIDE) {
            ShowWindow(Handle(), SW_HIDE);
            return S_OK;
        }
        // The lambda replaces this only when Activate returns, so an exception in it cannot leave
        // a success behind.
        HRESULT result = E_FAIL;
        Toolkit::Guarded([&] { result = Activate(rect); });
        return result;
    }

    // Keeps the site and the extent, so a later DoVerb can create the window again.
    HRESULT Close() override { return InPlaceDeactivate(); }

    HRESULT GetExtent(SIZE* extent) override {
        if (!extent)
            return E_POINTER;
        *extent = m_extent;
        return S_OK;
    }

    HRESULT SetExtent(const SIZE* extent) override {
        if (!extent)
            return E_POINTER;
        // Setting the same extent again does not make the control dirty, and an earlier change
        // stays marked.
        m_dirty = m_dirty || *extent != m_extent;
        m_extent = *extent;
        return S_OK;
    }

    HRESULT GetWindow(HWND* window) override {
        if (!window)
            return E_POINTER;
        *window = Handle();
        // The caller's variable is written in both cases; it is null on E_FAIL.
        return *window ? S_OK : E_FAIL;
    }

    HRESULT InPlaceDeactivate() override {
        DestroyWindow(Handle());
        return S_OK;
    }

    // Leaves m_extent and m_dirty alone: where the frame places the window is not part of what is
    // saved.
    HRESULT SetObjectRects(const RECT* rect) override {
        if (!rect)
            return E_POINTER;
        Toolkit::Guarded([&] { MoveWindow(Handle(), *rect); });
        return S_OK;
    }

    HRESULT InitNew() override { return S_OK; }
    // S_FALSE is a success code too, so callers must compare with S_OK instead of using SUCCEEDED.
    HRESULT IsDirty() override { return m_dirty ? S_OK : S_FALSE; }

    // The exact size, as Save writes m_extent and nothing else; it must change along with Save and
    // Load.
    HRESULT GetSizeMax(uint64_t* bytes) override {
        if (!bytes)
            return E_POINTER;
        *bytes = sizeof m_extent;
        return S_OK;
    }

    /// The stream holds "_cx" and "_cy", 32 bits each.
    HRESULT Load(IStream* stream) override {
        if (!stream)
            return E_POINTER;
        // Read into a local first, so that a failed or short read leaves the present extent and
        // m_dirty as they were.
        SIZE extent;
        ULONG read = 0;
        if (FAILED(stream->Read(&extent, sizeof extent, &read)) || read != sizeof extent)
            return STG_E_READFAULT;
        m_extent = extent;
        m_dirty = false;
        return S_OK;
    }

    HRESULT Save(IStream* stream, bool clearDirty) override {
        if (!stream)
            return E_POINTER;
        ULONG written = 0;
        if (FAILED(stream->Write(&m_extent, sizeof m_extent, &written)) || written != sizeof m_extent)
            return STG_E_WRITEFAULT;
        // Reached only after a full write. Without clearDirty a changed control stays dirty.
        m_dirty = m_dirty && !clearDirty;
        return S_OK;
    }

    HRESULT InitNew(IStorage* /*storage*/) override { return S_OK; }

    // Opens the named stream and leaves the rest to the stream overload; a null storage answers
    // E_POINTER.
    HRESULT Load(IStorage* storage) override {
        ComPtr<IStream> stream;
        const HRESULT result = storage ? storage->OpenStream(StreamName, stream.Out()) : E_POINTER;
        return FAILED(result) ? result : Load(stream.Get());
    }

    HRESULT Save(IStorage* storage, bool sameAsLoad) override {
        ComPtr<IStream> stream;
        const HRESULT result = storage ? storage->CreateStream(StreamName, stream.Out()) : E_POINTER;
        // sameAsLoad serves as clearDirty: saving to the control's own storage makes it clean,
        // while a copy saved elsewhere leaves its changes marked.
        return FAILED(result) ? result : Save(stream.Get(), sameAsLoad);
    }

protected:
    /// The extent starts as the template's size.
    explicit CCompositeControl(const DialogTemplate& dialog)
        : m_dialog(dialog)
        , m_extent(PixelsToHiMetric(DialogUnitsToPixels(dialog.size))) {}

    // IOleWindow is only a base of IOleInPlaceObject and not in the list given to ComObject, so
    // its id is answered here. The cast compiles only while no other named interface derives from
    // IOleWindow.
    void* FindInterface(const GUID& id) override {
        return id == IOleWindow::iid ? static_cast<IOleWindow*>(this) : Object::FindInterface(id);
    }

private:
    /// In a storage.
    static constexpr std::u16string_view StreamName = u"Contents";

    // The rectangle counts only when the window is created; on an existing window this just shows
    // it, and SetObjectRects moves it.
    HRESULT Activate(const RECT* rect) {
        if (!Handle()) {
            HWND parent = nullptr;
            const auto site = m_site.template As<IOleWindow>();
            if (!site || FAILED(site->GetWindow(&parent)) || !CreateDialog(parent, m_dialog))
                return E_FAIL;
            // Without a rectangle the extent decides: 2540 x 1270 HIMETRIC become 96 x 48 pixels.
            MoveWindow(Handle(), rect ? *rect : MakeRect({}, HiMetricToPixels(m_extent)));
        }
        ShowWindow(Handle(), SW_SHOW);
        return S_OK;
    }

    const DialogTemplate m_dialog;
    // In HIMETRIC, and written to the stream as it lies in memory, so its layout is the saved
    // format.
    SIZE m_extent;
    bool m_dirty = false;
    ComPtr<IOleClientSite> m_site;
};
