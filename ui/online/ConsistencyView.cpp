#include "ui/online/ConsistencyView.h"

#include "platform/windows/controls/ProgressBar.h"

namespace {
constexpr LONG Margin = 20;
constexpr LONG LineHeight = 20;
} // namespace

void CConsistencyView::SetText(std::u16string_view text) const { SetWindowText(m_textLine, text); }

void CConsistencyView::SetProgress(int percent) const { CProgressBarCtrl(m_progressBar).SetPos(percent); }

bool CConsistencyView::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    if (message != WM_SIZE)
        return CApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result);
    Arrange();
    return true;
}

void CConsistencyView::OnInitDialog() {
    CApplicationViewBase::OnInitDialog();
    m_progressBar = CreateWindowEx(Handle(), {.windowClass = WindowClass::ProgressBar});
    m_textLine = CreateWindowEx(Handle(), {.windowClass = WindowClass::Static});
    Arrange();
}

void CConsistencyView::Arrange() const {
    const RECT client = GetClientRect(Handle());
    const LONG top = (client.Height() - LineHeight) / 2;
    MoveWindow(m_progressBar, {Margin, top, client.right - Margin, top + LineHeight});
    MoveWindow(m_textLine, {Margin, top - LineHeight, client.right - Margin, top});
}
