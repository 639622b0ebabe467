// What the controls with one field in their row have in common: label, state icon, field and perhaps a unit.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "ui/framework/controls/LabelledControl.h"

/// Turns the value of control data into the text that an edit shows, or the tag that a list selects.
using ValueFormat = std::u16string (*)(std::u16string_view value, const IXMLDOMNode& controlData);

/// Handle() is the field's window.
class CFieldControl : public CLabelledControl, public CWindowHandler {
public:
    ~CFieldControl() override;

    void SetLabel(std::u16string_view label) final;
    /// Leaves the items of a dialog template alone.
    void DestroyControl() override;
    /// Enables or disables the field, unless the control is read-only.
    void RefreshEnabled() override;

    /// Does nothing in a row without a unit.
    void SetUnit(std::u16string_view unit) { SetWindowText(m_unit, unit); }
    HWND GetUnitWindow() const { return m_unit; }
    /// Shows or hides the whole row.
    void SetVisible(bool visible);
    /// For edits and lists; without a format they take the value as it comes. Entries are not affected.
    void SetValueFormat(ValueFormat format) { m_valueFormat = format; }

protected:
    using CLabelledControl::CLabelledControl;

    std::vector<HWND> GetWindows() const final;

    /// Creates label, state icon and field.
    void CreateRow(LabelStyle labelStyle, WindowClass fieldClass, DWORD fieldStyle = 0);
    void CreateUnit();
    /// Any of the windows may be null. A field that is disabled makes the control read-only. True when the
    /// field was taken over.
    bool AttachRow(LabelStyle labelStyle, HWND label, HWND icon, HWND field, HWND unit = nullptr);
    void DestroyRow();

    /// The `value` attribute in the control's format.
    std::optional<std::u16string> ReadValue(const IXMLDOMNode& controlData) const;
    /// Changes nothing without a `unit` attribute.
    void ReadUnit(const IXMLDOMNode& controlData);
    /// Throws for a text that is no truth value.
    void ReadVisible(const IXMLDOMNode& controlData);

private:
    HWND m_unit = nullptr;
    ValueFormat m_valueFormat = nullptr;
};
