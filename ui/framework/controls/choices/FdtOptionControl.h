// One value of an enumeration, out of a column of radio buttons.
#pragma once

#include "ui/framework/controls/ChoiceCollection.h"
#include "ui/framework/controls/choices/ButtonColumnControl.h"

/// Choosing another button sends a COptionSetEvent at once. A value that matches no choice's tag checks no
/// button; control data without a value select the first choice.
class CFdtOptionControl final : public CButtonColumnControl {
public:
    CFdtOptionControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                      IconTooltip iconTooltip = IconTooltip::Disabled)
        : CButtonColumnControl(controlId, view, controller, iconTooltip) {}

    std::u16string GetControlType() const override { return u"FdtOptionControl"; }
    /// Creates a button for each choice that has been set.
    void CreateControl() override;
    /// The data of each choice are the window of its radio button; a choice without one is dropped.
    void AttachToDialogItems(HWND label, HWND icon, const CChoiceCollection& choices);
    void RefreshEnabled() override;

    /// Selects the first choice when none is selected. Buttons that exist already stay as they are.
    void SetChoices(const CChoiceCollection& choices);
    const CChoiceCollection& GetChoices() const { return m_choices; }

private:
    void ApplyControlData(const IXMLDOMNode& controlData) override;
    void OnButtonClicked(size_t index, bool checked) override;

    void ShowSelection();

    CChoiceCollection m_choices;
    /// The tag of each button's choice.
    std::vector<std::u16string> m_buttonTags;
};
