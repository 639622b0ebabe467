// The FDT documents of HART communication, from the side of the channel.
#pragma once

#include "frame/simulation/Telegram.h"
#include "platform/xml/Dom.h"

#include <optional>

namespace Host {

constexpr std::u16string_view HartSchema = u"FDTHARTCommunicationSchema";

struct HartRequest {
    uint8_t command;
    std::vector<uint8_t> data;
};

/// Nothing unless the text is two hexadecimal digits for each byte.
std::optional<std::vector<uint8_t>> ReadHexBytes(std::u16string_view text);

/// Nothing for a document without a command number or with data that are not hexadecimal.
std::optional<HartRequest> ReadDataExchangeRequest(const IXMLDOMDocument2& request);

std::u16string ConnectResponse(std::u16string_view reference);
std::u16string DisconnectResponse(std::u16string_view reference);
std::u16string DataExchangeResponse(std::u16string_view reference, const Simulation::Telegram& reply);
/// The error is one of FDT's words for them, such as "timeout".
std::u16string CommunicationErrorResponse(std::u16string_view error);

} // namespace Host
