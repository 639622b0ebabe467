// Converts the DTM's documents to the frame's FDT version.
#pragma once

#include <string>
#include <string_view>

/// The DTM writes the latest form; a filter removes or rewrites what an older version does not know. It never
/// throws: a failed change is logged and the rest of the document is still filtered. A text that is not XML
/// is returned unchanged.
class CXMLTagFilterBase {
public:
    virtual ~CXMLTagFilterBase() = default;

    virtual std::u16string FilterParameterDocument(std::u16string_view text) const = 0;
    virtual std::u16string FilterInformationDocument(std::u16string_view text) const = 0;
    virtual std::u16string FilterFunctionsDocument(std::u16string_view text) const = 0;
};
