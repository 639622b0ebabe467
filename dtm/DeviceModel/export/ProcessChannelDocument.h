// The FDT parameter document of a HART process channel.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class CHARTCommand;
class CParameterBase;
class CPrimitiveParameter;
class CTransactionItem;
class IVirtualMemory;

class CProcessChannelDocument {
public:
    CProcessChannelDocument(const CPrimitiveParameter& parameter, const IVirtualMemory& dataSet);

    static std::u16string ChannelIdOf(const CParameterBase& parameter);

    /// Describes the command's request, reply and response codes. Without a command the element is removed.
    void DescribeCommand(std::u16string_view element, const CHARTCommand* command);

    std::u16string GetXML() const { return m_document.xml(); }
    /// The parameters that the commands carry, in the order in which they are first named.
    const std::vector<int32_t>& GetReferencedParameters() const { return m_referenced; }

private:
    void ReferToItems(const IXMLDOMNode& element, const std::vector<CTransactionItem>& items);
    void ListResponseCodes(const IXMLDOMNode& element, const CHARTCommand& command);
    IXMLDOMNode AddElement(const IXMLDOMNode& parent, std::u16string_view name);

    const IVirtualMemory& m_dataSet;
    IXMLDOMDocument2 m_document;
    std::vector<int32_t> m_referenced;
};
