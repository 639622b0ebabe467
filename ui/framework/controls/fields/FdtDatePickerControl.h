// A parameter that is a date, in a field with a calendar.
#pragma once

#include "ui/framework/controls/FieldControl.h"

/// Dates travel as "2007-02-01". A changed date is sent as a CGenericSetEvent when the calendar closes, on
/// Enter and when the field is left, unless the validator refuses it. While the user is changing the date,
/// control data leave it alone. A value that does not read as a date shows today.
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

    bool IsBeingEdited() const;
    void ShowDate(std::u16string_view text);
    void FinishEditing();

    /// The date that the latest control data left in the picker, and the one sent since then, if any.
    std::u16string m_receivedDate;
    std::u16string m_sentDate;
    /// The user has changed the date since the latest control data.
    bool m_changed = false;
};
