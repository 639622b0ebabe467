/*
 * Keeps the bus protocols of a channel in the order in which they were added, looks up an id among
 * them and writes the list as XML. The text is built from the list at each call, so it shows what
 * has been added up to then.
 */
#include "dtm/communication/channel/SupportedProtocols.h"

#include "dtm/base/StringUtilities.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/documents/FdtTexts.h"

#include <algorithm>

void CSupportedProtocols::Add(std::u16string_view id, std::u16string_view name) {
    m_protocols.push_back({std::u16string(id), std::u16string(name)});
}

bool CSupportedProtocols::IsProtocolSupported(std::u16string_view id) const {
    return std::ranges::any_of(m_protocols, [id](const Protocol& protocol) {
        return CStringUtilities::Equals(protocol.id, id, LetterCase::Ignore);
    });
}

std::u16string CSupportedProtocols::GetXML() const {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(
        u"<?xml version='1.0'?>"
        u"<FDT xmlns='x-schema:DTMProtocolsSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
        u"<fdt:BusCategories></fdt:BusCategories></FDT>");
    const IXMLDOMNode categories = document.selectSingleNode(u"//fdt:BusCategories");
    // A protocol that was added twice gives two entries here, and an empty list leaves the element
    // without children.
    for (const Protocol& protocol : m_protocols) {
        IXMLDOMNode category = categories.appendChild(document.createElement(u"fdt:BusCategory"));
        category.setAttribute(u"busCategory", protocol.id);
        category.setAttribute(u"busCategoryName", protocol.name);
        category.appendChild(document.createElement(u"fdt:CommunicationTypeEntry"))
            .setAttribute(u"communicationType", CommunicationTypeToString(CommunicationType::Supported));
    }
    return document.xml();
}
