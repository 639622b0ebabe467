// What the online control shows while the DTM identifies and reads the transmitter at the start.
#pragma once

#include "ui/framework/views/ApplicationViewBase.h"

/// A line of text above a progress bar, in the middle of the view.
class CConsistencyView final : public CApplicationViewBase {
public:
    CConsistencyView()
        : CApplicationViewBase(EmptyViewDialog) {}

    void SetText(std::u16string_view text) const;
    void SetProgress(int percent) const;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void OnInitDialog() override;
    void Arrange() const;

    // Children of the view's window, with which they go.
    HWND m_progressBar = nullptr;
    HWND m_textLine = nullptr;
};
