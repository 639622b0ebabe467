// The DTM's function list, as a frame shows it.
#pragma once

#include "platform/xml/Dom.h"

#include <vector>

namespace Host {

/// The standard functions that the frame treats in a way of their own.
enum class Application { Other, OfflineParameterize, OnlineParameterize };

struct Function {
    int32_t id = 0;
    Application application = Application::Other;
    std::u16string label;
    bool enabled = false;
};

/// All that are not hidden, in the order of the document.
std::vector<Function> ReadFunctions(const IXMLDOMDocument2& functions);

} // namespace Host
