// What the two controls that show a set of flags as check boxes have in common.
#pragma once

#include "ui/framework/controls/choices/ButtonColumnControl.h"

/// Each click sends all flags at once, as a CBitEnumSetEvent. The boxes are therefore disabled while the
/// control has no value: a click would write the flags that it does not know as 0.
class CBitListControl : public CButtonColumnControl {
public:
    void RefreshEnabled() final;
    /// Boxes that are read-only stay disabled, and so do all of a control without a value.
    void EnableCheckBoxes(bool enable) { EnableButtons(enable && m_value); }

    /// Nothing before the first value and while it is not available.
    std::optional<uint32_t> GetValue() const { return m_value; }

protected:
    using CButtonColumnControl::CButtonColumnControl;

    void ApplyControlData(const IXMLDOMNode& controlData) override;
    void OnButtonClicked(size_t index, bool checked) override;

    /// A box is checked while all bits of its mask are set.
    HWND CreateCheckBox(const RECT& firstRect, std::u16string_view text, uint32_t mask);
    /// False when the item is no window.
    bool AttachCheckBox(HWND dialogItem, uint32_t mask);
    /// Without a value, all boxes are cleared and disabled.
    void ShowValue(std::optional<uint32_t> value);

private:
    Variant GetValueToValidate() const final;

    /// One for each box.
    std::vector<uint32_t> m_masks;
    std::optional<uint32_t> m_value;
};
