// A parameter that is a date, in a field with a calendar.
#pragma once

#include "ui/framework/controls/FieldControl.h"

/// Dates travel as "2007-02-01". A changed date is sent as a CGenericSetEvent when the calendar closes, on
/// Enter and when the field is left, unless the validator refuses it; a text that is no date is sent marked
/// as invalid, and the field goes back to the old date. While the user is changing the date, control data
/// leave it alone. The field is empty for a value that is no date, as of a transmitter in which none was ever
/// set.
class CFdtDatePickerControl final : public CFieldControl {
public:
    CFdtDatePickerControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                          IconTooltip iconTooltip = IconTooltip::Disabled);

    std::u16string GetControlType() const override { return u"FdtDatePickerControl"; }
    void CreateControl() override;
    /// Any of the windows may be null. A picker that is disabled makes the control read-only.
    void AttachToDialogItems(HWND label, HWND icon, HWND picker);
    void RefreshEnabled() override { EnableWindow(Handle(), !IsReadOnly() && IsEditable()); }

    std::u16string GetDateText() const;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void ApplyControlData(const IXMLDOMNode& controlData) override;
    Variant GetValueToValidate() const override;

    void ShowDate();
    void FinishEditing();

    /// The value last received or sent; empty for no date.
    std::u16string m_date;
    /// The user has changed the field since it last showed that.
    bool m_edited = false;
};
