/*
 * Maps the name of a layout element to a function that builds the matching control, and passes
 * names it does not know to the custom factory in force. Built-in names are looked up first, so a
 * custom factory cannot replace them. The creators share one order: construct, set what the
 * windows depend on, create the windows, then fill in texts, state and place. If a step throws,
 * the unique_ptr destroys the half-finished control.
 */
#include "ui/framework/controls/factory/FdtControlFactory.h"

#include "ui/framework/controls/choices/ChoiceElements.h"
#include "ui/framework/controls/choices/FdtBitEnumeratedControl.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/framework/controls/displays/FdtButtonControl.h"
#include "ui/framework/controls/displays/FdtCaptionControl.h"
#include "ui/framework/controls/displays/FdtImageControl.h"
#include "ui/framework/controls/displays/FdtStaticTextControl.h"
#include "ui/framework/controls/factory/LayoutElement.h"
#include "ui/framework/controls/fields/FdtPackedAsciiControl.h"
#include "ui/framework/validators/ValidatorFactory.h"

namespace {
// Shared by the plain and the packed ASCII field, which differ only in the class that is
// constructed.
template <class TextControl>
std::unique_ptr<IFdtControl> CreateTextField(const CLayoutElement& element) {
    auto control = element.Construct<TextControl>();
    // Here a width or height of 0 is accepted, while other kinds ignore it. A missing one reads as
    // -1 and leaves the control's own size.
    element.ApplySize(*control, /*smallest=*/0);
    element.ApplyLabelLines(*control);
    control->CreateControl();
    element.ApplyEnabled(*control);
    element.ApplyLabelAndTag(*control);
    control->SetUnit(element.GetText(u"./@unit"));
    element.ApplyLocation(*control);
    // A missing, zero or negative length sets no limit here; a text that is not a number throws.
    if (const int32_t length = element.GetNumber(u"./@stringLength", -1); length > 0)
        control->SetStringLength(length);
    element.ApplyGroupType(*control);
    control->SetValidator(CValidatorFactory::Instance().CreateValidator(element.Node()));
    return control;
}

// Applies no OverwriteSize, so the button keeps its 75 by 25.
std::unique_ptr<IFdtControl> CreateButton(const CLayoutElement& element) {
    auto control = element.Construct<CFdtButtonControl>();
    control->CreateControl();
    control->SetActionId(element.GetLenientNumber(u"./@actionId", -1));
    element.ApplyLabelAndTag(*control);
    element.ApplyLocation(*control);
    // The element's `enabled` and `tooltip` count as the button's first control data.
    control->UpdateFromXml(element.Node());
    element.ApplyGroupType(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateComboBox(const CLayoutElement& element) {
    auto control = element.Construct<CFdtComboBoxControl>();
    // Only the width can be overwritten; a `controlHeight` is not read for this kind.
    element.ApplyWidth(*control);
    element.ApplyLabelLines(*control);
    control->CreateControl();
    element.ApplyEnabled(*control);
    element.ApplyLabelAndTag(*control);
    control->SetUnit(element.GetText(u"./@unit"));
    element.ApplyLocation(*control);
    control->SetChoices(ReadChoiceCollection(element.Node()));
    element.ApplyGroupType(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateImage(const CLayoutElement& element) {
    auto control = element.Construct<CFdtImageControl>();
    // Path, resource id and size have to be known before CreateControl, because the picture is
    // loaded there.
    control->SetImagePath(element.GetText(u"./@imagePath"));
    control->SetResourceId(element.GetLenientNumber(u"./@resourceId"));
    // Taken from the element's own attributes and not from OverwriteSize. A missing one gives 0,
    // and thereby the natural size.
    control->SetImageSize({element.GetLenientNumber(u"./@width"), element.GetLenientNumber(u"./@height")});
    control->SetActionId(element.GetLenientNumber(u"./@actionId", CFdtImageControl::NO_ACTION));
    control->CreateControl();
    // Without a picture there is no window either, so the control is dropped before anything uses
    // its handle. Its id stays used up.
    if (!control->HasImage())
        return nullptr;
    element.ApplyLocation(*control);
    element.ApplyGroupType(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateBitList(const CLayoutElement& element) {
    auto control = element.Construct<CFdtBitEnumeratedControl>();
    element.ApplyLabelLines(*control);
    // Set before CreateControl, unlike the choices of a combo box, which follow it.
    control->SetBitEnumerators(ReadBitEnumerators(element.Node()));
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    element.ApplyLocation(*control);
    // The boxes are disabled until a value comes; read-only keeps them so.
    control->SetReadOnly(!element.IsEnabled());
    control->SetValidator(CValidatorFactory::Instance().CreateValidator(element.Node()));
    element.ApplyGroupType(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateCaption(const CLayoutElement& element) {
    auto control = element.Construct<CFdtCaptionControl>();
    // The size must precede the label: the caption places its line by the client width it finds
    // when the label is set.
    element.ApplySize(*control);
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    element.ApplyLocation(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateStaticText(const CLayoutElement& element) {
    auto control = element.Construct<CFdtStaticTextControl>();
    element.ApplySize(*control);
    element.ApplyLabelLines(*control);
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    element.ApplyLocation(*control);
    element.ApplyGroupType(*control);
    return control;
}

// Names have to match completely, including case. The template instances give both text kinds
// their own function pointer.
constexpr CLayoutElement::Kind BUILT_IN_KINDS[] = {
    {u"FdtTextControl", CreateTextField<CFdtTextControl>},
    {u"FdtPackedAsciiControl", CreateTextField<CFdtPackedAsciiControl>},
    {u"FdtButtonControl", CreateButton},
    {u"FdtComboBoxControl", CreateComboBox},
    {u"FdtImageControl", CreateImage},
    {u"FdtBitEnumeratedControl", CreateBitList},
    {u"FdtCaptionControl", CreateCaption},
    {u"FdtStaticTextControl", CreateStaticText},
};
} // namespace

// Constructed on the first call. Only that construction is guarded by the language; the id counter
// and the registrations have no lock.
CFdtControlFactory& CFdtControlFactory::Instance() {
    static CFdtControlFactory factory;
    return factory;
}

std::unique_ptr<IFdtControl> CFdtControlFactory::CreateControl(const IXMLDOMNode& element,
                                                               IApplicationView* view,
                                                               IUIController* controller) const {
    // Lets a caller pass all child nodes, including the white space and comments between elements.
    if (!element.IsElement())
        return nullptr;
    const CLayoutElement layoutElement(element, view, controller);
    if (const auto* kind = layoutElement.FindKind(BUILT_IN_KINDS))
        return kind->create(layoutElement);
    // Null while no custom factory is registered; the element then yields no control.
    auto* custom = m_customFactories.Current();
    return custom ? custom->CreateControl(element, view, controller) : nullptr;
}
