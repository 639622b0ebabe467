/*
 * Creates the controls whose element names are listed in the table at the end of the namespace.
 * The wrapper around the element reads the attributes, and each creator decides which of them its
 * control takes and in what order. A size has to be applied before the windows are created; label,
 * state and position follow afterwards.
 */
#include "ui/framework/controls/factory/CustomControlFactory.h"

#include "ui/framework/controls/displays/FdtStaticControl.h"
#include "ui/framework/controls/factory/LayoutElement.h"
#include "ui/framework/controls/fields/FdtDatePickerControl.h"
#include "ui/framework/controls/fields/FdtNumericControl.h"
#include "ui/framework/validators/ValidatorFactory.h"

namespace {
// Reads no size, enabled state or group type: the banner has fixed dimensions.
std::unique_ptr<IFdtControl> CreateBanner(const CLayoutElement& element) {
    auto control = element.Construct<CFdtStaticControl>();
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    element.ApplyPosition(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateDatePicker(const CLayoutElement& element) {
    auto control = element.Construct<CFdtDatePickerControl>();
    element.ApplySize(*control);
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    // The static type of the control picks the overload at compile time: as a CFieldControl, a
    // picker that is not enabled has its window disabled.
    element.ApplyEnabled(*control);
    element.ApplyPosition(*control);
    return control;
}

std::unique_ptr<IFdtControl> CreateNumericField(const CLayoutElement& element) {
    auto control = element.Construct<CFdtNumericControl>();
    control->CreateControl();
    element.ApplyLabelAndTag(*control);
    control->SetEditFormat(element.GetText(u"./@editFormat"));
    element.ApplyEnabled(*control);
    // The validator is made from the same element as the control.
    control->SetValidator(CValidatorFactory::Instance().CreateValidator(element.Node()));
    return control;
}

constexpr CLayoutElement::Kind CUSTOM_KINDS[] = {
    {u"FdtStaticControl", CreateBanner},
    {u"FdtDatePickerControl", CreateDatePicker},
    {u"FdtNumericControl", CreateNumericField},
};
} // namespace

std::unique_ptr<IFdtControl> CCustomControlFactory::CreateControl(const IXMLDOMNode& element,
                                                                  IApplicationView* view,
                                                                  IUIController* controller) {
    const CLayoutElement layoutElement(element, view, controller);
    // The name is looked up before anything is constructed, so an unknown element uses up no
    // generated id.
    const auto* kind = layoutElement.FindKind(CUSTOM_KINDS);
    return kind ? kind->create(layoutElement) : nullptr;
}
