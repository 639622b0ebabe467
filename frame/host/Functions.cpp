/*
 * Flattens the DTM's function document into a list for display: ReadFunctions picks the nodes to
 * show, and ReadFunction takes the id, label, state and kind from each.
 */
#include "frame/host/Functions.h"

#include "frame/host/Documents.h"
#include "platform/text/Utf.h"

#include <charconv>

namespace Host {
namespace {

Function ReadFunction(const IXMLDOMNode& node) {
    Function function{.label = ValueOf(node, u"@label"),
                      .enabled = ValueOf(node, u"Status/@enabled") == u"1"};
    const std::string id = ToUtf8(ValueOf(node, u"@functionId"));
    // Writes nothing on failure, so an id that is missing or does not begin with a number stays 0;
    // "12a" gives 12.
    std::from_chars(id.data(), id.data() + id.size(), function.id);

    // FDT leaves it to the frame to label the standard functions.
    const std::u16string application = ValueOf(node, u"appId:ApplicationId/@applicationId");
    if (application == u"fdtOfflineParameterize") {
        function.application = Application::OfflineParameterize;
        function.label = u"Offline parameters";
    } else if (application == u"fdtOnlineParameterize") {
        function.application = Application::OnlineParameterize;
        function.label = u"Online parameters";
    } else if (function.label.empty()) {
        function.label = ValueOf(node, u"@fdt:name");
    }
    return function;
}

} // namespace

std::vector<Function> ReadFunctions(const IXMLDOMDocument2& functions) {
    std::vector<Function> shown;
    // The search goes to every depth, so functions in nested groups land in the same flat list.
    // Only the exact text "1" hides one.
    for (const IXMLDOMNode& node : functions.selectNodes(u"//StandardFunction | //Function"))
        if (ValueOf(node, u"Status/@hidden") != u"1")
            shown.push_back(ReadFunction(node));
    return shown;
}

} // namespace Host
