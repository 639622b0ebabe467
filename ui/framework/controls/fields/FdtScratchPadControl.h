// The edit field of the user's free note.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/controls/FdtControlBase.h"

/// It is bound to no parameter and raises no event: its page gives it the note and reads the edit itself. The
/// state icon shows whether the text differs from the one given. It only ever works on items of a dialog
/// template; Handle() is the edit.
class CFdtScratchPadControl final : public CFdtControlBase, public CWindowHandler {
public:
    /// Its icon has no tooltip, whatever is asked for.
    CFdtScratchPadControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                          IconTooltip iconTooltip = IconTooltip::Disabled);

    std::u16string GetControlType() const override { return u"FdtScratchPad"; }
    void CreateControl() override {}
    void DestroyControl() override {}
    void SetLabel(std::u16string_view /*label*/) override {}
    void AttachToDialogItems(HWND icon, HWND edit);

    /// The text that changes are measured against. It is also shown, unless the user is typing.
    void SetText(std::u16string_view text);
    bool IsModified() const;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    std::vector<HWND> GetWindows() const override { return {}; }

    void UpdateStateIcon();

    HWND m_icon = nullptr;
    std::optional<std::u16string> m_givenText;
};
