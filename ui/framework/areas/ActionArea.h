// The strip with OK, Cancel, Apply and whatever other buttons an edit model adds.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "platform/windows/drawing/Image.h"
#include "ui/framework/areas/IActionArea.h"

#include <variant>
#include <vector>

class CDeviceContext;
class IUIController;

/// The control frame owns it and gives it the height that it asks for.
class CActionArea final : public CWindowHandler, public IActionArea {
public:
    HWND Create(HWND parent);
    void SetUIController(IUIController* controller) { m_controller = controller; }
    /// In pixels; 0 before Create.
    LONG GetHeight() const { return m_height; }

    void Update(int32_t /*kind*/, std::u16string_view /*text*/) override {}
    void SetVisible(bool visible) override { m_visible = visible; }
    bool IsVisible() const override { return m_visible; }

    HWND GetHwnd() const override { return Handle(); }
    bool AddButton(int32_t actionId, std::u16string_view label, ButtonPlacement placement,
                   const RECT& rect = {0, 0, 100, 28}) override;
    bool RemoveButton(int32_t actionId) override;
    void RemoveAllButtons() override;
    bool SetButtonText(std::u16string_view label, int32_t actionId) override;
    void EnableButton(int32_t actionId, bool enable) override;
    void EnableAllButtons(bool enable) override;
    bool SetBackgroundBitmap(std::u16string_view path) override;
    bool SetBackgroundText(std::u16string_view text, const LOGFONT& font, COLORREF color) override;

private:
    struct ActionButton {
        HWND window;
        int32_t actionId;
        ButtonPlacement placement;
    };
    struct BackgroundText {
        std::u16string text;
        LOGFONT font;
        COLORREF color;
    };
    using Background = std::variant<std::monostate, BackgroundText, HBITMAP>;

    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void OnClick(HWND window) const;
    void Paint(CDeviceContext& context) const;

    /// Null when no button has the id.
    HWND FindButton(int32_t actionId) const;
    LONG BackgroundHeightLimit() const;
    void SetBackground(Background background, SIZE size);
    void Arrange() const;

    LONG m_height = 0;
    bool m_visible = true;
    IUIController* m_controller = nullptr;
    /// In the order in which they were added.
    std::vector<ActionButton> m_buttons;
    Background m_background;
    SIZE m_backgroundSize;
};
