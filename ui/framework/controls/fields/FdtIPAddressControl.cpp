/*
 * Shows an IPv4 address in the Windows address control and sends it on once the user has left all
 * four fields. Both directions meet in m_lastAddress, the address last received or sent as one
 * 32-bit number: control data set it, and FinishEditing compares the field with it to decide
 * whether there is anything to send.
 */
#include "ui/framework/controls/fields/FdtIPAddressControl.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/text/Format.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/IPAddress.h"
#include "platform/xml/Dom.h"
#include "ui/framework/events/TextDataSetEvent.h"
#include "ui/framework/utilities/Guard.h"

namespace {
DWORD ParseAddress(std::u16string_view text) {
    std::vector<std::u16string> fields;
    CStringUtilities::Split(text, fields, u".");
    if (fields.size() != 4)
        return 0;
    return ValueOr(DWORD{0}, [&] {
        DWORD address = 0;
        for (const auto& field : fields)
            address = address << 8 | CConversions::to_byte(field);
        return address;
    });
}
} // namespace

CFdtIPAddressControl::CFdtIPAddressControl(int32_t controlId, IApplicationView* view,
                                           IUIController* controller, IconTooltip iconTooltip)
    : CFieldControl(controlId, view, controller, iconTooltip, {.control = {150, 24}}) {}

void CFdtIPAddressControl::CreateControl() {
    if (!IsAttached())
        CreateRow(LabelStyle::Notify, WindowClass::IPAddress);
}

bool CFdtIPAddressControl::AttachToDialogItems(HWND label, HWND icon, HWND address) {
    return AttachRow(LabelStyle::Notify, label, icon, address);
}

std::u16string CFdtIPAddressControl::GetAddressText() const {
    const DWORD address = CIPAddressCtrl(Handle()).GetAddress();
    // The shift binds tighter than the mask: of 0xC0A80001, the second number is 0xC0A8 & 0xFF,
    // which is 168.
    return FormatText(u"%u.%u.%u.%u",
                      {address >> 24, address >> 16 & 0xFF, address >> 8 & 0xFF, address & 0xFF});
}

// m_lastAddress stays as it was, so an address written here that differs from it counts as a
// change when the focus next leaves the control.
void CFdtIPAddressControl::SetAddressText(std::u16string_view text) {
    CIPAddressCtrl(Handle()).SetAddress(ParseAddress(text));
}

void CFdtIPAddressControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadAvailable(controlData);
    ReadSemanticError(controlData);
    ReadLabel(controlData);
    ReadTooltip(controlData, GetLabelWindow());
    ReadRefreshing(controlData);
    ReadModified(controlData);

    const CIPAddressCtrl field(Handle());
    // Taken over even when the field is left alone, so that the user's entry is later compared
    // with the newest address and not with the one it started from.
    m_lastAddress = ParseAddress(controlData.getAttribute(u"value").value_or(u""));
    // Writing the same address again would take the selection from a user who is about to type.
    const bool leaveAlone = HasFocus() && (field.GetModify() || field.GetAddress() == m_lastAddress);
    if (!leaveAlone)
        field.SetAddress(m_lastAddress);

    ReadEnabled(controlData);
    ReadVisible(controlData);
}

// The focus is held by one of the four edits inside the control, not by the control's own window.
bool CFdtIPAddressControl::HasFocus() const { return IsChild(Handle(), GetFocus()); }

bool CFdtIPAddressControl::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM /*lParam*/,
                                                LRESULT& /*result*/) {
    if (message == WM_COMMAND && CommandCode(wParam) == EN_KILLFOCUS && !HasFocus())
        FinishEditing();
    return false;
}

void CFdtIPAddressControl::FinishEditing() {
    const CIPAddressCtrl field(Handle());
    const DWORD address = field.GetAddress();
    // Ends the entry, so that control data replace the address again.
    if (field.GetModify())
        field.SetAddress(address);
    if (address == m_lastAddress || !CanSend())
        return;
    // Set before the event goes out: control data that arrive during Send may bring another
    // address, which must not be overwritten afterwards.
    m_lastAddress = address;
    CTextDataSetEvent event(GetEventSource(), GetAddressText(), Input::Valid);
    Send(event);
}
