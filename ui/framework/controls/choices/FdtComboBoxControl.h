// One value of an enumeration, out of a drop-down list.
#pragma once

#include "ui/framework/controls/ChoiceCollection.h"
#include "ui/framework/controls/FieldControl.h"

/// Each choice of the user is sent at once, as a CComboBoxSetEvent. A value that matches no choice's tag
/// shows as no selection.
class CFdtComboBoxControl final : public CFieldControl {
public:
    CFdtComboBoxControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                        IconTooltip iconTooltip = IconTooltip::Disabled);

    std::u16string GetControlType() const override { return u"FdtComboBoxControl"; }
    void CreateControl() override;
    /// Also destroys the items of a dialog template.
    void DestroyControl() override { DestroyRow(); }
    /// Any of the windows may be null. A list that is disabled makes the control read-only.
    void AttachToDialogItems(HWND label, HWND icon, HWND comboBox, HWND unit = nullptr);

    /// Fills the list, which then shows no selection. Control data without choices of their own keep these.
    void SetChoices(const CChoiceCollection& choices);
    /// Their selection is that of the latest control data; the user's is CComboBox(Handle()).GetCurSel().
    const CChoiceCollection& GetChoices() const { return m_choices; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void ApplyControlData(const IXMLDOMNode& controlData) override;

    CChoiceCollection m_choices;
};
