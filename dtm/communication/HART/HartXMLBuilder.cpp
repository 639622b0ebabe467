#include "dtm/communication/HART/HartXMLBuilder.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

namespace {

constexpr SchemaVersion FirstWithSystemTag{1, 2, 1, 0};

constexpr std::u16string_view ConnectTemplate =
    u"<?xml version='1.0'?>\t\t"
    u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>\t\t"
    u"<ConnectRequest fdt:tag='' >\t\t<ShortAddress shortAddress='' />\t\t</ConnectRequest>\t\t</FDT>";

constexpr std::u16string_view DisconnectTemplate =
    u"<?xml version='1.0'?>\t\t"
    u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>\t\t"
    u"<DisconnectRequest communicationReference='' />\t\t</FDT>";

constexpr std::u16string_view DataExchangeTemplate =
    u"<?xml version='1.0'?>\t\t"
    u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>\t\t"
    u"<DataExchangeRequest commandNumber='' communicationReference='' >\t\t</DataExchangeRequest>\t\t</FDT>";

constexpr std::u16string_view AbortTemplate =
    u"<?xml version='1.0' ?>"
    u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
    u"<Abort communicationReference='' /></FDT>";

IXMLDOMDocument2 WithReference(std::u16string_view text, std::u16string_view reference) {
    IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(text);
    SetNodeValueByXPath(document, u"//@communicationReference", reference);
    return document;
}

} // namespace

std::u16string CHartXMLBuilder::BuildConnectRequest(std::u16string_view tag, uint8_t shortAddress,
                                                    std::u16string_view systemTag,
                                                    const SchemaVersion& version) {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(ConnectTemplate);
    SetNodeValueByXPath(document, u"//@fdt:tag", tag);
    SetNodeValueByXPath(document, u"//@shortAddress", CConversions::byte_to_string(shortAddress));
    if (version >= FirstWithSystemTag && !systemTag.empty())
        CXMLUtilities::SetAttributeValue(document, u"//ConnectRequest", u"fdt:systemTag", systemTag);
    return document.xml();
}

std::u16string CHartXMLBuilder::BuildDisconnectRequest(std::u16string_view reference) {
    return WithReference(DisconnectTemplate, reference).xml();
}

std::u16string CHartXMLBuilder::BuildDataExchangeRequest(uint8_t command, std::u16string_view reference,
                                                         std::u16string_view data) {
    const IXMLDOMDocument2 document = WithReference(DataExchangeTemplate, reference);
    SetNodeValueByXPath(document, u"//@commandNumber", CConversions::byte_to_string(command));
    if (!data.empty())
        AddChildNodeByXPath(document, u"//DataExchangeRequest",
                            document.createElement(u"fdt:CommunicationData"))
            .setAttribute(u"byteArray", data);
    return document.xml();
}

std::u16string CHartXMLBuilder::BuildAbort(std::u16string_view reference) {
    return WithReference(AbortTemplate, reference).xml();
}

SchemaVersion CHartXMLBuilder::GetBuilderSchemaVersion() {
    // Our requests name no version: validation fills in the schema's default.
    SchemaVersion version;
    const CBaseException error = KeepError([&] {
        const IXMLDOMDocument2 trial =
            GetXMLLoader().LoadFromString(BuildConnectRequest(u"tag", 1, u"systag", {}), Validation::On);
        version.Parse(CXMLUtilities::GetAttributeValue(trial, u"//FDT", u"schemaVersion", Required::Yes));
    });
    return error.IsSet() ? SchemaVersion{} : version;
}
