// A text field for the characters of HART's packed ASCII.
#pragma once

#include "ui/framework/controls/fields/FdtTextControl.h"

/// Small letters become capitals. Other characters outside the code cannot be typed, but they can be pasted.
class CFdtPackedAsciiControl final : public CFdtTextControl {
public:
    using CFdtTextControl::CFdtTextControl;

    std::u16string GetControlType() const override { return u"FdtPackedAsciiControl"; }
    void CreateControl() override;
    void AttachToDialogItems(HWND label, HWND icon, HWND edit, HWND unit = nullptr) override;

private:
    bool AcceptsCharacter(char16_t character) const override;
};
