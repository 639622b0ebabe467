/*
 * Rewrites parameter, information and functions documents into the form that FDT 1.2 knows. The
 * three public methods pass their rules to Filter, which loads the text, lets the rules edit the
 * document in place and returns its XML. Most rules remove attributes or elements; those for
 * functions also turn standard functions into ordinary ones. Device types occur in two of the
 * documents and share FilterDeviceType. The order of the steps matters mainly in FilterFunctions,
 * where later queries must find the elements that earlier steps put in.
 */
#include "dtm/base/versions/XMLTagFilter_1_2.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/DocumentEditor.h"
#include "dtm/base/xml/XMLUtilities.h"

#include <algorithm>
#include <iterator>
#include <ranges>

namespace {

// Values of classificationId that are taken out of a device type; a value not listed here is left
// as it is.
constexpr std::u16string_view NewClassifications[] = {
    u"universal",
    u"analyser",
    u"remoteIO",
    u"analogCombinedIO",
    u"digitalCombinedIO",
    u"recorder",
    u"controller",
    u"angle",
    u"limitSwitch",
    u"converter",
    u"motor",
    u"switchboard",
    u"circuitBreaker",
    u"powerMonitoring",
    u"distributionPanel",
    u"contactor",
    u"protectionStarter",
    u"softStarter",
    u"drive",
    u"axisControl",
    u"motorControlCenter",
    u"controlValve",
    u"electrical",
    u"density",
    u"quality",
    u"speedOrRotaryFrequency",
    u"radiation",
    u"weightMass",
    u"distanceOrPositionPresence",
    u"pushButton",
    u"joystick",
    u"keypad",
    u"pilotLight",
    u"stackLight",
    u"display",
    u"combinedButtonsAndLights",
    u"operatorStation",
    u"generalInput",
    u"generalOutput",
    u"combinedInputOutput",
    u"relay",
    u"timer",
    u"scanner",
    u"programmableController",
};

// Applications that cost a standard function its special form and are dropped from the lists of
// ordinary functions.
constexpr std::u16string_view NewApplications[] = {
    u"fdtIdentify",
    u"fdtCalibration",
    u"fdtMainOperation",
    u"fdtNetworkManagement",
};

// Selects direct children only, so the application of a nested function is not mistaken for that
// of the outer element.
constexpr std::u16string_view OwnApplication = u"./appId:ApplicationId";

bool IsNewApplication(std::u16string_view id) {
    return std::ranges::find(NewApplications, id) != std::end(NewApplications);
}

/// Keeps one icon and removes its graphic state.
void FilterDeviceIcons(const IXMLDOMNode& deviceType, const CDocumentEditor& editor) {
    IXMLDOMNodeList icons = deviceType.selectNodes(u".//fdt:DeviceIcon");
    if (icons.empty())
        return;
    // An icon without a graphic state is preferred, since it can stay as it is. With states on the
    // first and third of three icons, the second one is kept.
    const auto plain = std::ranges::find_if(
        icons, [](const IXMLDOMNode& icon) { return !icon.getAttribute(u"deviceGraphicState"); });
    // If all icons have a state, the first one is kept and loses it.
    if (plain == icons.end())
        editor.RemoveXMLAttribute(icons.front(), u"deviceGraphicState");
    // Takes the icon to keep off the list, not out of the document; what remains on the list is
    // then removed.
    icons.erase(plain == icons.end() ? icons.begin() : plain);
    editor.RemoveAll(icons);
}

void FilterDeviceType(const IXMLDOMNode& deviceType, std::u16string_view logText) {
    const CDocumentEditor editor(u"fdt:DtmDeviceType", logText);
    // Removes no more than the first match, and does nothing if there is none.
    const auto removeFirst = [&](std::u16string_view pattern) {
        if (const IXMLDOMNode node = deviceType.selectSingleNode(pattern))
            editor.RemoveXMLElement(node);
    };
    // Catches errors for this device type alone, so the caller goes on with the other device types
    // and the rest of the document.
    LogErrors(
        [&] {
            editor.RemoveXMLAttribute(deviceType, u"deviceTypeInformationPath");
            const std::u16string classification =
                CXMLUtilities::GetAttributeValue(deviceType, u".", u"classificationId");
            // The attribute goes only if its value is listed: "motor" is removed, while a value
            // that is not in the table stays.
            if (std::ranges::find(NewClassifications, classification) != std::end(NewClassifications))
                editor.RemoveXMLAttribute(deviceType, u"classificationId");
            editor.RemoveXMLAttribute(deviceType, u"dtmDevTypeID");
            editor.RemoveXMLAttribute(deviceType, u"dtmDevTypeIDVersion");
            editor.RemoveAll(
                deviceType.selectNodes(u".//fdt:BusCategories/fdt:BusCategory/fdt:PhysicalLayer"));
            FilterDeviceIcons(deviceType, editor);
            removeFirst(u".//fdt:DtmDocuments");
            editor.RemoveAll(deviceType.selectNodes(u".//fdt:DeviceBitmap"));
            removeFirst(u".//fdt:ClassificationIds");
            removeFirst(u".//fdt:DataSetFormats");
            // The union yields the first match in document order. A DeviceTypeVariants element
            // comes before the variants inside it, so it is removed together with them.
            removeFirst(u"(.//fdt:DeviceTypeVariants|.//fdt:DeviceTypeVariant)");
        },
        logText);
}

void FilterBusInformation(const IXMLDOMNode& information, const CDocumentEditor& editor) {
    editor.RemoveXMLAttribute(information, u"fdt:busCategory");
    if (const IXMLDOMNode redundancy = information.selectSingleNode(u"fdt:BusRedundancy"))
        editor.RemoveXMLElement(redundancy);
    // One element is kept across all three kinds, the first in document order: of a SlaveAddress
    // followed by a UserDefinedBus, the SlaveAddress stays.
    editor.RemoveAllButFirst(information.selectNodes(u"(SlaveAddress|MasterSlaveBus|UserDefinedBus)"),
                             LOG_LEVEL_WARNING);
}

void FilterParameters(const IXMLDOMDocument2& document, std::u16string_view logText) {
    const CDocumentEditor editor(u"ParameterDocument", logText);
    editor.RemoveXMLAttribute(document.selectSingleNode(u"//FDT"), u"fdt:modifiedInDevice");
    FilterDeviceType(document.selectSingleNode(u"//FDT/fdt:DtmDeviceType"), logText);
    editor.RemoveAll(document.selectNodes(u"//fdt:ChannelInformation"));
    // Counts over the whole document, not for each DtmDevice. The loop below then handles the
    // BusInformation elements that are left, including those with other parents.
    editor.RemoveAllButFirst(document.selectNodes(u"//DtmDevice/BusInformation"), LOG_LEVEL_WARNING);
    for (const IXMLDOMNode& information : document.selectNodes(u"//BusInformation"))
        FilterBusInformation(information, editor);
    editor.RemoveAll(document.selectNodes(u"//fdt:SemanticInformation"));
    editor.RemoveAll(document.selectNodes(u"(//fdt:LowerRawValue|//fdt:UpperRawValue)"));
    // The ranges themselves stay, with whatever other kinds of data they hold.
    editor.RemoveAll(document.selectNodes(u"(//fdt:LowerRange/fdt:StringData|//fdt:LowerRange/fdt:TimeData|"
                                          u"//fdt:UpperRange/fdt:StringData|//fdt:UpperRange/fdt:TimeData)"));
}

void FilterInformation(const IXMLDOMDocument2& document, std::u16string_view logText) {
    const CDocumentEditor editor(u"InformationDocument", logText);
    if (const IXMLDOMNode paths = document.selectSingleNode(u"//DtmSchemaPaths"))
        editor.RemoveXMLElement(paths);
    // Only these two attributes are dropped; others on the element are kept.
    const IXMLDOMNode version = document.selectSingleNode(u"//FDTVersion");
    editor.RemoveXMLAttribute(version, u"release");
    editor.RemoveXMLAttribute(version, u"build");
    for (const IXMLDOMNode& deviceType : document.selectNodes(u"//DtmDeviceTypes/fdt:DtmDeviceType"))
        FilterDeviceType(deviceType, logText);
}

// Does nothing if the old attribute is absent. The parameter is a copy of the handle, not of the
// node, so the caller's element shows the new name.
void RenameAttribute(IXMLDOMNode element, std::u16string_view oldName, std::u16string_view newName,
                     const CDocumentEditor& editor) {
    if (const auto value = element.getAttribute(oldName)) {
        element.setAttribute(newName, *value);
        editor.RemoveXMLAttribute(element, oldName, LOG_LEVEL_WARNING);
    }
}

/// Converts a standard function whose application FDT 1.2 does not know into an ordinary function named after
/// the application. Returns the replacement; empty if none is needed.
IXMLDOMNode MakeOrdinary(const IXMLDOMNode& standard, std::u16string_view newName,
                         const CDocumentEditor& editor) {
    // Decided by the element's own application; with any that is not listed, the standard function
    // stays as it is.
    const std::u16string application =
        CXMLUtilities::GetAttributeValue(standard, OwnApplication, u"applicationId");
    if (!IsNewApplication(application))
        return {};
    // Edits a copy, so the original keeps its place in the document until the caller replaces it.
    IXMLDOMNode ordinary = CXMLUtilities::CloneNode(standard, newName);
    CXMLUtilities::SetAttributeValue(ordinary, u".", u"label", application);
    // Taken from the copy after its value has become the label. The application fdtCalibration
    // thus survives only as label="fdtCalibration".
    editor.RemoveXMLElement(ordinary.selectSingleNode(OwnApplication), LOG_LEVEL_WARNING);
    return ordinary;
}

void FilterFunctions(const IXMLDOMDocument2& document, std::u16string_view logText) {
    const CDocumentEditor editor(u"FunctionsDocument", logText);
    editor.RemoveXMLAttribute(document.selectSingleNode(u"//FDT"), u"defaultFunctionId");
    for (const IXMLDOMNode& functions : document.selectNodes(u"(//Functions|//StandardFunctions)"))
        editor.RemoveXMLAttribute(functions, u"moduleId");
    // Inner elements first, because an outer one is replaced by a copy of its content.
    const IXMLDOMNodeList standards = document.selectNodes(u"//StandardFunctions");
    // Document order lists an outer element before its inner ones, hence the reversal. The copy of
    // an outer element then already contains the converted inner ones.
    for (const IXMLDOMNode& standard : standards | std::views::reverse)
        if (const IXMLDOMNode ordinary = MakeOrdinary(standard, u"Functions", editor))
            editor.ReplaceXMLElement(standard, ordinary, LOG_LEVEL_WARNING);
    // Queried only now, because the loop above has put copies in place of some groups; functions
    // selected earlier could belong to elements no longer in the document.
    for (const IXMLDOMNode& standard : document.selectNodes(u"//StandardFunction"))
        if (const IXMLDOMNode ordinary = MakeOrdinary(standard, u"Function", editor)) {
            // An ordinary function has other names for these two attributes; the values are
            // carried over unchanged.
            RenameAttribute(ordinary, u"printableStandardFunction", u"printable", editor);
            RenameAttribute(ordinary, u"resizableStandardFunction", u"resizable", editor);
            editor.ReplaceXMLElement(standard, ordinary, LOG_LEVEL_WARNING);
        }
    // Comes last, so it also covers the Function elements created above. The function stays and
    // loses just the listed applications.
    for (const IXMLDOMNode& application :
         document.selectNodes(u"//Function/appId:FDTApplicationIds/appId:ApplicationId"))
        if (IsNewApplication(CXMLUtilities::GetAttributeValue(application, u".", u"applicationId")))
            editor.RemoveXMLElement(application, LOG_LEVEL_WARNING);
}

/// Returns the text unchanged if it cannot be filtered.
template <class Rules>
std::u16string Filter(std::u16string_view text, const IDTMStatus& status, Rules applyRules) {
    // Serves only to label log entries; the result does not depend on it.
    const std::u16string logText = status.GetLogText();
    const auto filter = [&] {
        const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(text);
        applyRules(document, logText);
        return document.xml();
    };
    // The copy of the text is the result if loading or a rule throws; edits made up to then are
    // lost with the document.
    return LogErrors(std::u16string(text), filter, logText);
}

} // namespace

// Const and without stored results: each call parses the text anew, and m_status contributes
// nothing but the log text.
std::u16string CXMLTagFilter_1_2::FilterParameterDocument(std::u16string_view text) const {
    return Filter(text, m_status, FilterParameters);
}

std::u16string CXMLTagFilter_1_2::FilterInformationDocument(std::u16string_view text) const {
    return Filter(text, m_status, FilterInformation);
}

std::u16string CXMLTagFilter_1_2::FilterFunctionsDocument(std::u16string_view text) const {
    return Filter(text, m_status, FilterFunctions);
}
