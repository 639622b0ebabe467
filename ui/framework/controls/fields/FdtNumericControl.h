// A text field for a number.
#pragma once

#include "ui/framework/controls/fields/FdtTextControl.h"
#include "ui/framework/controls/fields/NumericInputFilter.h"

/// Only what can become a number of the parameter's type can be typed. The type comes with the control data;
/// before that nothing can be typed.
class CFdtNumericControl final : public CFdtTextControl {
public:
    using CFdtTextControl::CFdtTextControl;

    std::u16string GetControlType() const override { return u"FdtNumericControl"; }

    void SetValueType(std::u16string_view name) { m_filter.SetValueType(name); }
    /// Limits the digits that can be typed. A value from the DTM is shown as it comes.
    void SetEditFormat(std::u16string_view format) { m_filter.SetEditFormat(format); }

private:
    bool AcceptsCharacter(char16_t character) const override;
    void ApplyControlData(const IXMLDOMNode& controlData) override;

    CNumericInputFilter m_filter;
};
