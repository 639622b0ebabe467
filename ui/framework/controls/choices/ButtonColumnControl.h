// What the controls with a column of check boxes or radio buttons beside their label have in common.
#pragma once

#include "ui/framework/controls/LabelledControl.h"

/// Buttons are known by their index, which counts them in the order of their creation or attachment.
class CButtonColumnControl : public CLabelledControl {
public:
    ~CButtonColumnControl() override;

    /// The windows go with the control itself.
    void DestroyControl() final {}

    size_t GetButtonCount() const { return m_buttons.size(); }
    HWND GetButtonWindow(size_t index) const;

protected:
    CButtonColumnControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                         IconTooltip iconTooltip);

    /// The button has changed by then.
    virtual void OnButtonClicked(size_t index, bool checked) = 0;
    std::vector<HWND> GetWindows() const final;

    /// The rectangle is that of the column's first button.
    HWND CreateButton(const RECT& firstRect, std::u16string_view text, DWORD style);
    /// An item that is disabled stays so for ever. False when it is no window.
    bool AttachButton(HWND dialogItem);
    void EnableButtons(bool enable);

private:
    class CColumnButton;

    std::vector<std::unique_ptr<CColumnButton>> m_buttons;
};
