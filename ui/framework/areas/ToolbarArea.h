// The toolbar below the identification area.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/areas/IToolbarArea.h"

#include <map>

class ITextResource;
class IUIController;

/// The control frame owns it, reflects its clicks and hands it the requests for tooltip texts.
class CToolbarArea final : public CWindowHandler, public IToolbarArea {
public:
    HWND Create(HWND parent);
    void SetUIController(IUIController* controller) { m_controller = controller; }
    void SetTextProvider(ITextResource* textProvider) { m_textProvider = textProvider; }
    /// In pixels; 0 before Create.
    LONG GetHeight() const { return m_height; }

    void Update(int32_t /*kind*/, std::u16string_view /*text*/) override {}
    void SetVisible(bool visible) override { m_visible = visible; }
    bool IsVisible() const override { return m_visible; }

    void AddIconButton(int32_t commandId, const HICON& icon, ToolbarButtonKind kind,
                       std::u16string_view tooltip) override;
    void AddResourceButton(int32_t commandId, int32_t bitmapId, ToolbarButtonKind kind,
                           std::u16string_view tooltip) override;
    void AddFileButton(int32_t commandId, std::u16string_view bitmapPath, ToolbarButtonKind kind,
                       std::u16string_view tooltip) override;
    void AddSeparator() override;
    void RemoveButton(int32_t commandId) override;
    void EnableButton(int32_t commandId, bool enable) override;
    bool GetToolTipText(int32_t commandId, NMTTDISPINFO& request) override;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void OnClick(int32_t commandId) const;

    bool m_visible = true;
    LONG m_height = 0;
    IUIController* m_controller = nullptr;
    ITextResource* m_textProvider = nullptr;
    /// By command id, one for each button. Where buttons share an id, the first of them is meant.
    std::multimap<int32_t, std::u16string> m_tooltips;
};
