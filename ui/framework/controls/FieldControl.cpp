#include "ui/framework/controls/FieldControl.h"

#include "dtm/base/Conversions.h"
#include "platform/xml/Dom.h"

CFieldControl::~CFieldControl() {
    if (!IsAttached())
        DestroyWindow(m_unit);
}

std::vector<HWND> CFieldControl::GetWindows() const {
    return {GetLabelWindow(), GetIconWindow(), Handle(), m_unit};
}

void CFieldControl::CreateRow(LabelStyle labelStyle, WindowClass fieldClass, DWORD fieldStyle) {
    const RECT rect = CreateLabelAndIcon(labelStyle);
    Create(GetViewWindow(), {.windowClass = fieldClass,
                             .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP | fieldStyle,
                             .exStyle = WS_EX_CLIENTEDGE,
                             .rect = rect});
}

void CFieldControl::CreateUnit() {
    const RECT field = GetWindowRect(Handle());
    const POINT topLeft =
        ScreenToClient(GetViewWindow(), {field.right + GetGeometry().gapControlToUnit, field.top});
    m_unit = CreateWindowEx(
        GetViewWindow(), {.windowClass = WindowClass::Static, .rect = MakeRect(topLeft, GetGeometry().unit)});
}

bool CFieldControl::AttachRow(LabelStyle labelStyle, HWND label, HWND icon, HWND field, HWND unit) {
    AttachLabelAndIcon(label, icon, labelStyle);
    m_unit = unit;
    if (!SubclassWindow(field))
        return false;
    if (!IsWindowEnabled(field))
        SetReadOnly(true);
    return true;
}

void CFieldControl::SetLabel(std::u16string_view label) {
    CLabelledControl::SetLabel(label);
    SetFieldName(Handle(), label);
}

void CFieldControl::DestroyControl() {
    if (!IsAttached())
        DestroyRow();
}

void CFieldControl::DestroyRow() {
    for (HWND window : GetWindows())
        DestroyWindow(window);
}

void CFieldControl::RefreshEnabled() {
    if (!IsReadOnly())
        EnableWindow(Handle(), IsEditable());
}

void CFieldControl::SetVisible(bool visible) {
    for (HWND window : GetWindows())
        ShowWindow(window, visible ? SW_SHOW : SW_HIDE);
}

std::optional<std::u16string> CFieldControl::ReadValue(const IXMLDOMNode& controlData) const {
    const auto value = controlData.getAttribute(u"value");
    return value && m_valueFormat ? m_valueFormat(*value, controlData) : value;
}

void CFieldControl::ReadUnit(const IXMLDOMNode& controlData) {
    if (const auto unit = controlData.getAttribute(u"unit"))
        SetUnit(*unit);
}

void CFieldControl::ReadVisible(const IXMLDOMNode& controlData) {
    SetVisible(CConversions::to_bool(controlData.getAttribute(u"visible").value_or(u"1")));
}
