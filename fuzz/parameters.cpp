// What a frame hands to SetParameters: the DTM's own document with whatever in its attributes. Raw bytes
// would hardly ever pass the schema, and the target for XML has those.
#include "fuzz/FuzzedFrame.h"

#include <sstream>

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    FuzzedFrame::LoadModule();
    return 0;
}

// Each line is a variable's name, an attribute's name and the new value, which that attribute gets wherever
// it stands in the variable. The name "*" stands for the whole document.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzedFrame host;
    const IXMLDOMDocument2 document = host.frame.GetParameters();
    const IXMLDOMNodeList variables = document.selectNodes(u"//fdt:DtmVariable");
    for (IXMLDOMNode& status : document.selectNodes(u"//fdt:StatusInformation"))
        status.setAttribute(u"writeAccess", u"1");

    std::istringstream lines(std::string(data, data + size));
    for (std::string variable, attribute, value; std::getline(lines >> variable >> attribute, value);) {
        const auto change = [&](const IXMLDOMNode& scope) {
            for (IXMLDOMNode& element : scope.selectNodes(u".//*"))
                if (element.getAttribute(FromUtf8(attribute)))
                    element.setAttribute(FromUtf8(attribute), FromUtf8(value.substr(value.empty() ? 0 : 1)));
        };
        if (variable == "*")
            change(document);
        for (const IXMLDOMNode& candidate : variables)
            if (candidate.getAttribute(u"name") == FromUtf8(variable))
                change(candidate);
    }

    host.frame.SetParameters(document);
    host.CheckInstance();
    return 0;
}
