// Reading XML text into a document.
#pragma once

#include "platform/xml/Tree.h"

#include <string_view>

namespace Xml {

/// Parse errors other than malformed XML, whose codes are below 100.
enum ParseErrorCode : int32_t {
    ParseError_CannotRead = 1001,
    ParseError_TooLarge = 1002,
    ParseError_TooDeep = 1003,
    ParseError_Doctype = 1004,
    ParseError_Name = 1005,
};

/// The error for the code, without a position.
IXMLDOMParseError Refusal(ParseErrorCode code);

constexpr size_t MaxTextBytes = size_t{64} << 20;

// Both fill an empty document. When they fail, the document holds a part of the content, and the error has
// its code, reason and line.
IXMLDOMParseError Parse(Document& document, std::u16string_view text);
/// In the encoding that the text itself names.
IXMLDOMParseError Parse(Document& document, std::string_view bytes);

/// Whether the text is a valid XML name with at most one prefix.
bool IsName(std::u16string_view text);

} // namespace Xml
