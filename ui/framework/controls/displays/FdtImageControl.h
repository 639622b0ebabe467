// A picture in a view, which may raise an action when it is clicked.
#pragma once

#include "platform/windows/drawing/Image.h"
#include "ui/framework/controls/displays/SingleWindowControl.h"

class CFdtImageControl final : public CSingleWindowControl {
public:
    static constexpr int32_t NO_ACTION = -1;

    CFdtImageControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {}) {}

    std::u16string GetControlType() const override { return u"FdtImageControl"; }
    /// Creates no window when the picture cannot be loaded.
    void CreateControl() override;
    void RefreshEnabled() override { EnableWindow(Handle(), IsEditable()); }
    bool HasImage() const { return static_cast<bool>(m_bitmap); }

    /// With an empty path the picture is the module's bitmap with the resource id.
    void SetImagePath(std::u16string_view path) { m_path = path; }
    void SetResourceId(int32_t resourceId) { m_resourceId = resourceId; }
    /// The picture is stretched to it. With a 0 in it, the picture keeps its natural size.
    void SetImageSize(SIZE size) { m_size = size; }
    void SetActionId(int32_t actionId) { m_actionId = actionId; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    std::u16string m_path;
    int32_t m_resourceId = 0;
    SIZE m_size;
    int32_t m_actionId = NO_ACTION;
    HBITMAP m_bitmap;
};
