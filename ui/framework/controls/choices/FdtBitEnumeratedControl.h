// The flags of a bit-enumerated parameter, each known by the mask of its bits.
#pragma once

#include "ui/framework/controls/BitEnumerator.h"
#include "ui/framework/controls/choices/BitListControl.h"

class CFdtBitEnumeratedControl final : public CBitListControl {
public:
    CFdtBitEnumeratedControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                             IconTooltip iconTooltip = IconTooltip::Disabled)
        : CBitListControl(controlId, view, controller, iconTooltip) {}

    std::u16string GetControlType() const override { return u"FdtBitEnumeratedControl"; }
    /// The flags for which CreateControl creates boxes, from top to bottom.
    void SetBitEnumerators(std::vector<CBitEnumerator> flags) { m_flags = std::move(flags); }
    void CreateControl() override;
    /// The dialog item of each flag gets its label and tooltip; a flag without one has no box.
    void AttachToDialogItems(HWND label, HWND icon, std::vector<CBitEnumerator> flags);

private:
    void ApplyControlData(const IXMLDOMNode& controlData) override;

    std::vector<CBitEnumerator> m_flags;
};
