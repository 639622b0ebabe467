/*
 * Turns a list of controls, or one view of a layout, into a single ViewData document. Both forms
 * of GetViewData create the root, walk the controls in their order and append a ControlData for
 * each parameter or known method. Translation comes last, because it runs over the finished tree
 * just before it becomes text. The whole sequence runs inside LogErrors, so a caller gets either a
 * complete answer or EmptyViewData, never a part of one.
 */
#include "dtm/DeviceModel/description/controls/ViewBuilder.h"

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/description/common/ControlTags.h"
#include "dtm/DeviceModel/description/common/ValueTypeDescription.h"
#include "dtm/DeviceModel/methods/IOperations.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/xml/Translator.h"
#include "dtm/documents/Elements.h"

#include <algorithm>

namespace {

constexpr std::u16string_view RequestFailed = u"Error in GetViewData()";

bool HasPreEditAction(const IVirtualMemory& dataSet, const IXMLDOMNode& control) {
    const std::optional<int32_t> id = GetControlParameterId(control);
    // The id is checked for existence before the parameter is fetched. A method's name, an unknown
    // id and a parameter that is not primitive all count as having no action.
    const CPrimitiveParameter* parameter =
        id && dataSet.ContainsParameter(*id) ? AsPrimitiveParameter(dataSet.GetParameter(*id)) : nullptr;
    return parameter && parameter->GetPreEditAction() != 0;
}

/// Nothing when `enabled` holds no truth value.
std::optional<Editable> ReadEditable(const IXMLDOMNode& control) {
    const std::u16string enabled = control.getAttribute(u"enabled").value_or(u"");
    try {
        // A missing or empty attribute means editable. Text that to_bool rejects with an exception
        // gives nullopt, which GetViewData takes as the sign of a method's button.
        return enabled.empty() || CConversions::to_bool(enabled) ? Editable::Yes : Editable::No;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

/// Replaces the text keys in braces. A parameter's value stays as it is: a user may type braces too.
std::u16string TranslateAndWrite(const IXMLDOMNode& viewData) {
    // The path covers the attributes of ViewData itself and of everything below it.
    for (IXMLDOMNode& attribute : viewData.selectNodes(u".//@*"))
        if (attribute.nodeName() != u"value")
            CTranslator::TranslateAttributeValue(attribute);
    return viewData.xml();
}

} // namespace

std::u16string CViewBuilder::GetViewData(const IVirtualMemory& dataSet,
                                         std::u16string_view controlList) const {
    const auto build = [&] {
        const IXMLDOMNodeList controls = LoadControlList(controlList);
        // The search stops at the first parameter with such an action and ends before the
        // description starts, since the flag belongs to the root.
        const bool preEditAction = std::ranges::any_of(
            controls, [&](const IXMLDOMNode& control) { return HasPreEditAction(dataSet, control); });
        IXMLDOMNode viewData = CreateViewData();
        viewData.setAttribute(u"preEditActionFlag", CConversions::bool_to_string(preEditAction));
        for (const IXMLDOMNode& control : controls)
            AddControl(viewData, dataSet, control, Editable::Yes);
        return TranslateAndWrite(viewData);
    };
    return LogErrors(std::u16string(EmptyViewData), build, RequestFailed);
}

std::u16string CViewBuilder::GetViewData(const IVirtualMemory& dataSet, std::u16string_view layout,
                                         int32_t viewId) const {
    const auto build = [&] {
        const IXMLDOMNode viewData = CreateViewData();
        for (const IXMLDOMNode& control : LoadControlsOfView(layout, viewId)) {
            // Without a truth value the tag is looked up as a method's name, even if it is a
            // number.
            if (const std::optional<Editable> editable = ReadEditable(control))
                AddControl(viewData, dataSet, control, *editable);
            else
                AddMethodControl(viewData, GetControlTag(control));
        }
        return TranslateAndWrite(viewData);
    };
    return LogErrors(std::u16string(EmptyViewData), build, RequestFailed);
}

IXMLDOMNode CViewBuilder::CreateViewData() const {
    // Checked here because both requests pass through it before they describe anything; AddControl
    // uses the pointer without a further test.
    if (!m_descriptions)
        throw CBaseException(ErrorCode::NotInitialized, u"There is no parameter description builder.");
    const IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    return document.appendChild(document.createElement(u"ViewData"));
}

void CViewBuilder::AddControl(const IXMLDOMNode& viewData, const IVirtualMemory& dataSet,
                              const IXMLDOMNode& control, Editable editable) const {
    const std::optional<int32_t> id = GetControlParameterId(control);
    if (!id)
        AddMethodControl(viewData, GetControlTag(control));
    else if (const IXMLDOMNode description =
                 m_descriptions->CreateControlData(viewData.ownerDocument(), dataSet, *id, editable))
        viewData.appendChild(description);
    else
        AddElement(viewData, u"ControlData");
}

void CViewBuilder::AddMethodControl(const IXMLDOMNode& viewData, std::u16string_view methodName) const {
    if (!m_operations || methodName.empty())
        return;
    const auto findMethod = [&] { return m_operations->GetMethodByName(methodName); };
    // Only this lookup has its own error barrier. A method that cannot be found costs its button,
    // while the rest of the view is still written.
    const IMethod* method = LogErrors<IMethod*>(nullptr, findMethod, RequestFailed);
    if (!method)
        return;
    const CLanguageSupport& language = GetLanguageSupport();
    AddElement(
        viewData, u"ControlData",
        {{u"tag", methodName},
         {u"label", language.GetText(method->GetLabel())},
         {u"name", u""},
         {u"tooltip", method->GetHelp().empty() ? std::u16string() : language.GetText(method->GetHelp())},
         {u"onlineMethod", u"1"}});
}
