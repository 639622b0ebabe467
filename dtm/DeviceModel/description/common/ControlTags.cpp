#include "dtm/DeviceModel/description/common/ControlTags.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"

#include <exception>

IXMLDOMNode FindGenericView(const IXMLDOMNode& layout, std::u16string_view viewId) {
    for (const IXMLDOMNode& view : layout.selectNodes(u"//UILayoutDescription/ApplicationArea/GenericView"))
        if (view.getAttribute(u"viewId") == viewId)
            return view;
    return {};
}

IXMLDOMNodeList GetControlsOfView(const IXMLDOMNode& view) {
    IXMLDOMNodeList controls;
    if (view)
        for (const IXMLDOMNode& tag : view.selectNodes(u".//@tag"))
            controls.push_back(tag.parentNode());
    return controls;
}

IXMLDOMNodeList LoadControlsOfView(std::u16string_view layout, int32_t viewId) {
    return GetControlsOfView(
        FindGenericView(GetXMLLoader().LoadFromString(layout), CConversions::long_to_string(viewId)));
}

IXMLDOMNodeList LoadControlList(std::u16string_view controlList) {
    return GetXMLLoader().LoadFromString(controlList, Validation::On).selectNodes(u"/ListOfControls/Control");
}

std::u16string GetControlTag(const IXMLDOMNode& control) {
    return control.getAttribute(u"tag").value_or(u"");
}

std::optional<int32_t> GetControlParameterId(const IXMLDOMNode& control) {
    try {
        return static_cast<int32_t>(CConversions::to_ulong(GetControlTag(control)));
    } catch (const std::exception&) {
        return std::nullopt;
    }
}
