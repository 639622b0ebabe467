// The devices below a channel, as a document of the DTMDeviceListSchema.
#pragma once

#include "platform/xml/Dom.h"

#include <string>
#include <string_view>

class CDtmDeviceList {
public:
    /// Validates the text. Error: InvalidXml, and the list is empty.
    void Load(std::u16string_view text);
    void Clear() { m_document = {}; }

    /// The `Device` elements in document order; changing them changes the list.
    IXMLDOMNodeList GetDevices() const;
    /// Error: NotInitialized when nothing is loaded.
    std::u16string GetXML() const;

private:
    IXMLDOMDocument2 m_document;
};
