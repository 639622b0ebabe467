#include "ui/framework/controls/choices/ButtonColumnControl.h"

#include "platform/windows/WindowHandler.h"
#include "platform/windows/controls/Button.h"

namespace {
constexpr LONG ROW_SPACING = 10;
} // namespace

/// Tells its owner of the clicks on one check box or radio button.
class CButtonColumnControl::CColumnButton final : public CWindowHandler {
public:
    CColumnButton(CButtonColumnControl& owner, size_t index, bool readOnly)
        : m_owner(owner)
        , m_index(index)
        , m_readOnly(readOnly) {}

    void Enable(bool enable) const { EnableWindow(Handle(), enable && !m_readOnly); }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/, LRESULT& /*result*/) override {
        if (message != OCM_COMMAND || CommandCode(wParam) != BN_CLICKED)
            return false;
        m_owner.OnButtonClicked(m_index, CButton(Handle()).GetCheck());
        return true;
    }

    CButtonColumnControl& m_owner;
    size_t m_index;
    bool m_readOnly;
};

CButtonColumnControl::CButtonColumnControl(int32_t controlId, IApplicationView* view,
                                           IUIController* controller, IconTooltip iconTooltip)
    : CLabelledControl(controlId, view, controller, iconTooltip, {.control = {160, 16}}) {}

CButtonColumnControl::~CButtonColumnControl() = default;

HWND CButtonColumnControl::GetButtonWindow(size_t index) const { return m_buttons.at(index)->Handle(); }

std::vector<HWND> CButtonColumnControl::GetWindows() const {
    auto windows = CLabelledControl::GetWindows();
    for (const auto& button : m_buttons)
        windows.push_back(button->Handle());
    return windows;
}

HWND CButtonColumnControl::CreateButton(const RECT& firstRect, std::u16string_view text, DWORD style) {
    const size_t index = m_buttons.size();
    const LONG top = static_cast<LONG>(index) * (firstRect.Height() + ROW_SPACING);
    m_buttons.push_back(std::make_unique<CColumnButton>(*this, index, /*readOnly=*/false));
    return m_buttons.back()->Create(GetViewWindow(), {.windowClass = WindowClass::Button,
                                                      .text = text,
                                                      .style = WS_CHILD | WS_VISIBLE | style,
                                                      .rect = firstRect.Offset(0, top)});
}

bool CButtonColumnControl::AttachButton(HWND dialogItem) {
    if (!IsWindow(dialogItem))
        return false;
    m_buttons.push_back(
        std::make_unique<CColumnButton>(*this, m_buttons.size(), !IsWindowEnabled(dialogItem)));
    return m_buttons.back()->SubclassWindow(dialogItem);
}

void CButtonColumnControl::EnableButtons(bool enable) {
    for (const auto& button : m_buttons)
        button->Enable(enable);
}
