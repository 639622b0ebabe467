// How the DTM's documents are brought into the form of the frame's FDT version.
#pragma once

#include <string>
#include <string_view>

/// The DTM writes the latest form; a filter takes out or rewrites what an older version does not know. It
/// never throws: what it cannot do is logged, and the rest of the document is filtered all the same. A text
/// that is no XML comes back as it is.
class CXMLTagFilterBase {
public:
    virtual ~CXMLTagFilterBase() = default;

    virtual std::u16string FilterParameterDocument(std::u16string_view text) const = 0;
    virtual std::u16string FilterInformationDocument(std::u16string_view text) const = 0;
    virtual std::u16string FilterFunctionsDocument(std::u16string_view text) const = 0;
};
