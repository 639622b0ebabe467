/*
 * Reads the attributes of one layout element and applies them to a control. Everything goes
 * through GetText, which supplies the default for a missing node; two number readers build on it,
 * one that throws on malformed text and one that tolerates it. The factories call the Apply
 * methods around CreateControl, in the order that the header gives.
 */
#include "ui/framework/controls/factory/LayoutElement.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/controls/Edit.h"
#include "ui/framework/controls/factory/FdtControlFactory.h"
#include "ui/framework/controls/fields/FdtTextControl.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>

const CLayoutElement::Kind* CLayoutElement::FindKind(std::span<const Kind> kinds) const {
    if (!m_element.IsElement())
        return nullptr;
    const auto found = std::ranges::find(kinds, m_element.nodeName(), &Kind::name);
    // Points into the caller's table, so the result is valid only as long as that table.
    return found == kinds.end() ? nullptr : &*found;
}

std::u16string CLayoutElement::GetText(std::u16string_view path, std::u16string_view defaultText) const {
    return CGlobalUtilities::GetNodeValue(m_element, path, defaultText);
}

int32_t CLayoutElement::GetNumber(std::u16string_view path, int32_t defaultNumber) const {
    // The default travels as text through the same conversion, so a missing attribute never
    // throws. An attribute such as "120px" does.
    return CConversions::to_long(GetText(path, CConversions::long_to_string(defaultNumber)));
}

int32_t CLayoutElement::GetLenientNumber(std::u16string_view path, int32_t defaultNumber) const {
    const auto text = GetText(path, CConversions::long_to_string(defaultNumber));
    return static_cast<int32_t>(CGlobalUtilities::ToULong(text));
}

int32_t CLayoutElement::TakeControlId() const {
    // A missing id, an id of 0 and a text without leading digits all read as 0, and thus get a
    // generated id.
    const int32_t id = GetLenientNumber(u"./@controlId");
    return id != 0 ? id : CFdtControlFactory::Instance().NextControlId();
}

IconTooltip CLayoutElement::GetIconTooltip() const {
    // The path starts at the document root, so one setting counts for all controls of the
    // description.
    return GetText(u"//ApplicationArea/@enableIconTooltip") == u"1" ? IconTooltip::Enabled
                                                                    : IconTooltip::Disabled;
}

void CLayoutElement::ApplyWidth(CFdtControlBase& control, int32_t smallest) const {
    // A missing width reads as -1, which is below both limits in use, 0 and 1. With the limit 1, a
    // width of 0 is ignored and 80 is set.
    if (const int32_t width = GetNumber(u"./OverwriteSize/@controlWidth", -1); width >= smallest)
        control.SetControlWidth(width);
}

void CLayoutElement::ApplySize(CFdtControlBase& control, int32_t smallest) const {
    ApplyWidth(control, smallest);
    if (const int32_t height = GetNumber(u"./OverwriteSize/@controlHeight", -1); height >= smallest)
        control.SetControlHeight(height);
}

void CLayoutElement::ApplyLabelLines(CFdtControlBase& control) const {
    control.SetLabelLines(static_cast<uint32_t>(GetNumber(u"./OverwriteLabelLines/@labelLines", 1)));
}

void CLayoutElement::ApplyLabelAndTag(CFdtControlBase& control) const {
    // A missing attribute sets an empty text, in contrast to control data, where it changes
    // nothing.
    control.SetLabel(GetText(u"./@label"));
    control.SetTag(GetText(u"./@tag"));
}

void CLayoutElement::ApplyEnabled(CFdtTextControl& control) const {
    // The edit's own flag blocks typing now; the control's flag below records the lock for later
    // updates.
    CEdit(control.Handle()).SetReadOnly(!IsEnabled());
    control.SetReadOnly(!IsEnabled());
}

void CLayoutElement::ApplyEnabled(CFieldControl& control) const {
    EnableWindow(control.Handle(), IsEnabled());
    control.SetReadOnly(!IsEnabled());
}

void CLayoutElement::ApplyPosition(ILayoutItem& item) const {
    const POINT position{GetLenientNumber(u".//Location/@x"), GetLenientNumber(u".//Location/@y")};
    // Only both coordinates being 0 counts as no position: (0, 5) is set.
    if (position != POINT{})
        item.SetPosition(position);
}

void CLayoutElement::ApplyLocation(ILayoutItem& item) const {
    // A missing attribute starts a new row too; only "0" continues the current one.
    item.SetNewRow(GetText(u".//Location/@newRow") != u"0");
    // A missing column is 0, while one that is not a number becomes 1 instead of failing the whole
    // control.
    item.SetColumn(ValueOr(1, [&] { return GetNumber(u".//Location/@column", 0); }));
    ApplyPosition(item);
}

void CLayoutElement::ApplyGroupType(ILayoutItem& item) const {
    item.SetGroupType(GetNumber(u"./@groupType", 0));
}
