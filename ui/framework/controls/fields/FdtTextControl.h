// A parameter's value as text in an edit field.
#pragma once

#include "ui/framework/controls/FieldControl.h"

/// What the user types is sent once, as a CTextDataSetEvent, on Enter or when the field is left; an entry
/// that the validator refuses is sent marked as invalid. A field that the user did not change sends nothing.
/// While the user is typing, control data change everything but the text; pages that write into the field
/// themselves do the same with SetTextUnlessEdited of EditField.h.
class CFdtTextControl : public CFieldControl {
public:
    CFdtTextControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                    IconTooltip iconTooltip = IconTooltip::Disabled);

    std::u16string GetControlType() const override { return u"FdtTextControl"; }
    void CreateControl() override;
    /// Any of the windows may be null, and the edit may be a static that only shows the value. An edit that
    /// is read-only or disabled makes the control read-only.
    virtual void AttachToDialogItems(HWND label, HWND icon, HWND edit, HWND unit = nullptr);

    /// An attribute that cannot be read ends the update there; nothing is thrown.
    void UpdateFromXml(const IXMLDOMNode& controlData) final;
    /// A field that may not be edited stays enabled, so that its text can be selected and copied.
    void RefreshEnabled() final;

    /// Turns an entry in the form of SetValueFormat into the DTM's. One that has none is refused with the
    /// text of the key.
    using EntryFormat = std::optional<std::u16string> (*)(std::u16string_view entry);
    void SetEntryFormat(EntryFormat format, std::u16string_view errorKey) {
        m_entryFormat = format;
        m_formatErrorKey = errorKey;
    }
    /// Limits typing and pasting, and cuts a longer text. A negative length is ignored.
    void SetStringLength(int32_t length);

protected:
    /// Sees each typed character before the field does, but not what is pasted.
    virtual bool AcceptsCharacter(char16_t /*character*/) const { return true; }
    void ApplyControlData(const IXMLDOMNode& controlData) override;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) final;
    Variant GetValueToValidate() const final;

    void SelectNumber() const;
    void FinishEditing();
    void ApplyStringLength();

    EntryFormat m_entryFormat = nullptr;
    std::u16string_view m_formatErrorKey;
    std::optional<int32_t> m_stringLength;
    /// The value last received or sent: what the field goes back to when an entry is dropped.
    std::u16string m_value;
    /// The value arrived while the user was typing and has not been shown.
    bool m_valueHeldBack = false;
};
