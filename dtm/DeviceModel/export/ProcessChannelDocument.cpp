/*
 * Turns one primitive parameter into the XML that describes it as a HART process channel. The
 * constructor loads a template and fills in the channel's own attributes; DescribeCommand then
 * completes or removes one command element of that template. An element for which DescribeCommand
 * is not called stays in the XML with an empty command number. While the transaction items are
 * written, the ids of the parameters behind them gather in m_referenced, so both results, the XML
 * and that list, are complete only after the last DescribeCommand.
 */
#include "dtm/DeviceModel/export/ProcessChannelDocument.h"

#include "dtm/DeviceModel/commands/HARTCommand.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/FdtTexts.h"

#include <algorithm>

namespace {
// The empty attributes are filled in later by fixed paths, so renaming or moving an element here
// means changing the paths in the constructor and in DescribeCommand as well.
constexpr std::u16string_view Template =
    u"<?xml version='1.0'?><FDT xmlns='x-schema:FDTHARTChannelParameterSchema.xml' "
    u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><FDTChannelType><fdt:VersionInformation name='' "
    u"date='2008-04-03'/></FDTChannelType><FDTChannel fdt:tag='' fdt:id='' protectedByChannelAssignment='0' "
    u"fdt:dataType='' byteLength='' fdt:signalType='input'><ReadCommand "
    u"commandNumber=''><Request/><Reply/><ResponseCodes/></ReadCommand><WriteCommand "
    u"commandNumber=''><Request/><Reply/><ResponseCodes/></WriteCommand></FDTChannel></FDT>";

// Must equal the URI that the template binds to the prefix fdt. With another one, the added
// elements would belong to a different namespace than the template's, whatever their prefix says.
constexpr std::u16string_view DataTypesNamespace = u"x-schema:FDTDataTypesSchema.xml";

struct ChannelType {
    DataType dataType;
    uint32_t byteLength;
};

/// Unlike DTM variables, channels distinguish unsigned from signed numbers. Texts have length 0, and a date
/// has the length of its text.
ChannelType ChannelTypeOf(const CPrimitiveParameter& parameter) {
    // Used for numbers and enumerations only; the texts, the date and the fallback at the end set
    // their own length.
    const uint32_t size = parameter.GetRawSize();
    switch (parameter.GetValueType()) {
    case ValueType::UInt8:
    case ValueType::UInt16:
    case ValueType::UInt24:
    case ValueType::UInt32:
        return {DataType::Unsigned, size};
    case ValueType::Int8:
    case ValueType::Int16:
    case ValueType::Int24:
    case ValueType::Int32:
        return {DataType::Int, size};
    case ValueType::Float:
        return {DataType::Float, size};
    case ValueType::Double:
        return {DataType::Double, size};
    case ValueType::Enum8:
    case ValueType::Enum16:
    case ValueType::Enum24:
    case ValueType::Enum32:
        return {DataType::Enumerator, size};
    case ValueType::BitEnum8:
    case ValueType::BitEnum16:
    case ValueType::BitEnum24:
    case ValueType::BitEnum32:
        return {DataType::BitEnumerator, size};
    case ValueType::PackedAscii:
        return {DataType::PackedAscii, 0};
    case ValueType::Ascii:
        return {DataType::Ascii, 0};
    case ValueType::Date:
        // The text is year-month-day, as in 2000-01-01: 4 + 1 + 2 + 1 + 2 = 10 characters.
        return {DataType::Date, 10};
    }
    return {DataType::DtmSpecific, 0};
}
} // namespace

CProcessChannelDocument::CProcessChannelDocument(const CPrimitiveParameter& parameter,
                                                 const IVirtualMemory& dataSet)
    : m_dataSet(dataSet)
    , m_document(GetXMLLoader().LoadFromString(Template)) {
    const std::u16string name(parameter.GetName());
    const ChannelType type = ChannelTypeOf(parameter);
    const auto set = [this](std::u16string_view pattern, std::u16string_view value) {
        SetNodeValueByXPath(m_document, pattern, value);
    };
    set(u"/FDT/FDTChannelType/fdt:VersionInformation/@name", name + u"_ProcessChannel");
    set(u"/FDT/FDTChannel/@fdt:tag", name + u"_Tag");
    set(u"/FDT/FDTChannel/@fdt:id", ChannelIdOf(parameter));
    set(u"/FDT/FDTChannel/@fdt:dataType", DataTypeToString(type.dataType));
    set(u"/FDT/FDTChannel/@byteLength", CConversions::uint_to_string(type.byteLength));
    set(u"/FDT/FDTChannel/@fdt:signalType",
        parameter.GetSignalType() == SignalType::Input ? u"input" : u"output");
}

// Serves both the channel's own id and the references to it, so that a reference made in one
// document matches the id in another. A parameter named Flow gives Flow_Id. The id rests on the
// name alone, so it is as unique as the name.
std::u16string CProcessChannelDocument::ChannelIdOf(const CParameterBase& parameter) {
    return std::u16string(parameter.GetName()) + u"_Id";
}

// The element is the name of a child of FDTChannel, such as ReadCommand. Meant for one call per
// element: entries are appended, and a removed element does not come back.
void CProcessChannelDocument::DescribeCommand(std::u16string_view element, const CHARTCommand* command) {
    IXMLDOMNode node = m_document.selectSingleNode(u"/FDT/FDTChannel/" + std::u16string(element));
    if (!command) {
        CXMLUtilities::RemoveXMLElement(node);
        return;
    }
    node.setAttribute(u"commandNumber", CConversions::uint_to_string(command->GetNumber()));
    // Only transaction 0 is described; items of further transactions are neither written nor
    // collected.
    const CHARTTransaction& transaction = *command->GetTransaction(0);
    ReferToItems(node.selectSingleNode(u"Request"), transaction.GetRequestItems());
    ReferToItems(node.selectSingleNode(u"Reply"), transaction.GetResponseItems());
    ListResponseCodes(node.selectSingleNode(u"ResponseCodes"), *command);
}

void CProcessChannelDocument::ReferToItems(const IXMLDOMNode& element,
                                           const std::vector<CTransactionItem>& items) {
    // Only a list without items removes the element. If there are items but all are skipped below,
    // the element stays and is empty.
    if (items.empty()) {
        CXMLUtilities::RemoveXMLElement(element);
        return;
    }
    for (const CTransactionItem& item : items) {
        const int32_t id = item.GetId();
        // The membership test comes before GetParameter, so that the data set is asked only for
        // parameters it has.
        if (item.GetKind() != CTransactionItem::Kind::Parameter || !m_dataSet.ContainsParameter(id))
            continue;
        const CParameterBase& parameter = *m_dataSet.GetParameter(id);
        if (parameter.GetParameterType() != ParameterKind::Primitive)
            continue;
        // An id is collected once across the requests and replies of both commands, but a
        // reference is written for every occurrence. Items 5, 7, 5 give three references and the
        // list 5, 7.
        if (std::find(m_referenced.begin(), m_referenced.end(), id) == m_referenced.end())
            m_referenced.push_back(id);
        AddElement(element, u"fdt:ChannelReference").setAttribute(u"idref", ChannelIdOf(parameter));
    }
}

void CProcessChannelDocument::ListResponseCodes(const IXMLDOMNode& element, const CHARTCommand& command) {
    if (command.GetResponseCodes().empty()) {
        CXMLUtilities::RemoveXMLElement(element);
        return;
    }
    for (const CHARTResponseCode& code : command.GetResponseCodes()) {
        IXMLDOMNode entry = AddElement(element, u"fdt:EnumeratorEntry");
        entry.setAttribute(u"index", CConversions::int_to_string(code.code));
        entry.setAttribute(u"name", code.description);
    }
}

// The namespace has to be given when the node is created. Returns the node as attached to the
// parent, so callers can set its attributes directly.
IXMLDOMNode CProcessChannelDocument::AddElement(const IXMLDOMNode& parent, std::u16string_view name) {
    return parent.appendChild(m_document.createNode(NODE_ELEMENT, name, DataTypesNamespace));
}
