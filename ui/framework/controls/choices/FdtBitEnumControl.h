// The flags of a parameter, each known by the index of its bit.
#pragma once

#include "ui/framework/controls/choices/BitListControl.h"

struct CBitCheckBoxEntry {
    std::u16string caption;
    /// From 0 to 31. Clicks on a box with a negative one are not reported.
    int32_t bitIndex = -1;
    /// The check box of a page's template that the control is to take over, if there is one.
    HWND dialogItem = nullptr;
};

/// It never shows as refreshing, and it can ask the edit model for its value.
class CFdtBitEnumControl final : public CBitListControl {
public:
    CFdtBitEnumControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                       IconTooltip iconTooltip = IconTooltip::Disabled)
        : CBitListControl(controlId, view, controller, iconTooltip) {}

    std::u16string GetControlType() const override { return u"FdtBitEnumControl"; }
    /// The flags for which CreateControl creates boxes, from top to bottom.
    void SetCheckBoxes(std::vector<CBitCheckBoxEntry> entries) { m_entries = std::move(entries); }
    void CreateControl() override;
    /// The dialog items keep their texts; an entry without one has no box.
    void AttachToDialogItems(HWND label, HWND icon, const std::vector<CBitCheckBoxEntry>& entries);

    /// Fires a CBitEnumGetEvent and shows the answer. Without one, the control has no value.
    void RequestValue();
    /// Also while the flags differ from those that RequestValue was supplied with.
    bool IsModified() const override;

private:
    void ApplyControlData(const IXMLDOMNode& controlData) override;
    void OnButtonClicked(size_t index, bool checked) override;

    bool OffersEditing() const;

    /// One for each box, once the boxes exist.
    std::vector<CBitCheckBoxEntry> m_entries;
    /// From RequestValue until the next control data.
    std::optional<uint32_t> m_referenceValue;
};
