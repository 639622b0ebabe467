// A parameter that is an IPv4 address.
#pragma once

#include "ui/framework/controls/FieldControl.h"

/// A changed address is sent as a CTextDataSetEvent when the user leaves the control; moving between its four
/// fields sends nothing. While the user is typing, control data leave the address alone.
class CFdtIPAddressControl final : public CFieldControl {
public:
    CFdtIPAddressControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                         IconTooltip iconTooltip = IconTooltip::Disabled);

    std::u16string GetControlType() const override { return u"FdtIPAddressControl"; }
    void CreateControl() override;
    /// An address field that is disabled makes the control read-only. False when it is no window.
    bool AttachToDialogItems(HWND label, HWND icon, HWND address);

    std::u16string GetAddressText() const;
    /// Anything but four numbers from 0 to 255 with dots between them shows "0.0.0.0".
    void SetAddressText(std::u16string_view text);

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void ApplyControlData(const IXMLDOMNode& controlData) override;

    bool HasFocus() const;
    void FinishEditing();

    /// The address last received or sent, as the field shows it: an unreadable one is 0, and so no change.
    DWORD m_lastAddress = 0;
};
