/*
 * Translates between the XML of HART communication and the plain values that the channel works
 * with. Reading turns a data exchange request into a command number and its bytes, and gives
 * nothing if either is malformed. Writing builds each response as the text of a complete document.
 */
#include "frame/host/HartDocuments.h"

#include "frame/host/Documents.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <charconv>

namespace Host {
namespace {

// The whole text must be one number that fits a byte. In base 10, "256" fails by overflow, "12x"
// because the end is not reached, and an empty text because there is no digit.
std::optional<uint8_t> ReadByte(std::string_view digits, int base) {
    uint8_t byte = 0;
    const auto [end, error] = std::from_chars(digits.begin(), digits.end(), byte, base);
    return error == std::errc() && end == digits.end() ? std::optional(byte) : std::nullopt;
}

std::u16string Decimal(uint8_t byte) { return FormatText(u"%d", {byte}); }

std::u16string Response(std::u16string_view element, Attributes attributes) {
    // AddElement returns the new element, so the step to its parent is needed to get the text of
    // the whole document.
    return AddElement(NewDocument(HartSchema), element, attributes).parentNode().xml();
}

} // namespace

std::optional<std::vector<uint8_t>> ReadHexBytes(std::u16string_view text) {
    const std::string digits = ToUtf8(text);
    std::vector<uint8_t> bytes;
    for (size_t i = 0; i < digits.size(); i += 2) {
        const auto byte = ReadByte(std::string_view(digits).substr(i, 2), 16);
        // ReadByte would accept a lone last digit: for "ABC", i is 2 at the "C" and i + 1 equals
        // the size 3, so the text is refused. An empty text skips the loop and gives an empty
        // list, as for a command without data.
        if (!byte || i + 1 == digits.size())
            return {};
        bytes.push_back(*byte);
    }
    return bytes;
}

std::optional<HartRequest> ReadDataExchangeRequest(const IXMLDOMDocument2& request) {
    const auto command = ReadByte(ToUtf8(ValueOf(request, u"/FDT/DataExchangeRequest/@commandNumber")), 10);
    const auto data = ReadHexBytes(ValueOf(request, u"//@byteArray"));
    if (!command || !data)
        return {};
    return HartRequest{*command, *data};
}

std::u16string ConnectResponse(std::u16string_view reference) {
    return Response(u"ConnectResponse", {{u"communicationReference", reference}});
}

std::u16string DisconnectResponse(std::u16string_view reference) {
    return Response(u"DisconnectResponse", {{u"communicationReference", reference}});
}

std::u16string DataExchangeResponse(std::u16string_view reference, const Simulation::Telegram& reply) {
    const IXMLDOMNode root = NewDocument(HartSchema);
    const IXMLDOMNode response =
        AddElement(root, u"DataExchangeResponse",
                   {{u"commandNumber", Decimal(reply.command)}, {u"communicationReference", reference}});
    const IXMLDOMNode status =
        AddElement(response, u"Status", {{u"deviceStatus", Decimal(reply.deviceStatus)}});
    // The same status byte goes out under one of two element names, depending on which kind of
    // status the reply carries.
    AddElement(status, reply.IsCommunicationError() ? u"CommunicationStatus" : u"CommandResponse",
               {{u"value", Decimal(reply.firstStatus)}});
    std::u16string digits;
    for (const uint8_t byte : reply.data)
        digits += FormatText(u"%02X", {byte});
    if (!digits.empty())
        AddElement(response, u"fdt:CommunicationData", {{u"byteArray", digits}});
    return root.xml();
}

std::u16string CommunicationErrorResponse(std::u16string_view error) {
    return Response(u"fdt:CommunicationError", {{u"communicationError", error}, {u"tag", u""}});
}

} // namespace Host
