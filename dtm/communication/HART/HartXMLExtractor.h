// The answer to a data-exchange request of the FDTHARTCommunicationSchema.
#pragma once

#include "dtm/communication/HART/HartStatus.h"
#include "platform/xml/Dom.h"

#include <optional>

/// The answer is not validated: the elements around those that are read are free. A number that is no byte is
/// a COM error.
class CHartXMLExtractor {
public:
    /// Error: InvalidXml.
    explicit CHartXMLExtractor(std::u16string_view response);

    /// Error: MissingAttribute, with the pattern of what is missing.
    HartStatus GetStatus() const;
    /// The reply's data bytes in hexadecimal digits; empty when it has none.
    std::u16string GetByteArray() const;
    /// Nothing when the answer does not name its command.
    std::optional<uint8_t> GetCommandNumber() const;

private:
    IXMLDOMNode GetNode(std::u16string_view pattern) const;

    IXMLDOMDocument2 m_document;
};
