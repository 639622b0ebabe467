// The white panel with the device's picture, its name and the maker's logo.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/areas/IIdentificationArea.h"

/// The control frame owns it and gives it the height that it asks for.
class CIdentificationArea final : public CWindowHandler, public IIdentificationArea {
public:
    HWND Create(HWND parent);
    /// In pixels; 0 before Create.
    LONG GetHeight() const { return m_height; }

    void Update(int32_t /*kind*/, std::u16string_view /*text*/) override {}

    void SetFirstLine(std::u16string_view text) override;
    void SetSecondLine(std::u16string_view text) override;
    void SetThirdLine(std::u16string_view text) override;
    void SetLeftPicture(const HBITMAP& bitmap) override;
    void SetLeftPictureResource(int32_t bitmapId) override;
    void SetLeftPictureFile(std::u16string_view path) override;
    void SetRightPicture(const HBITMAP& bitmap) override;
    void SetRightPictureResource(int32_t bitmapId) override;
    void SetRightPictureFile(std::u16string_view path) override;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void OnInitDialog();
    /// An empty bitmap empties the window.
    void ShowPicture(HWND window, const HBITMAP& bitmap) const;
    void Arrange() const;

    LONG m_height = 0;
    HWND m_leftPicture = nullptr;
    HWND m_rightPicture = nullptr;
};
