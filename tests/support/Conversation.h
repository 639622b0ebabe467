// Talks to a simulated transmitter in hexadecimal text.
#pragma once

#include "dtm/base/Conversions.h"
#include "frame/simulation/SimulatedTransmitter.h"
#include "platform/text/Utf.h"

#include <gtest/gtest.h>

#include <initializer_list>
#include <string>

/// `sent` begins with the command number; `expected` begins with the response code and the device status.
/// Blanks are ignored.
struct ExpectedExchange {
    std::string sent;
    std::string expected;
};

inline std::string WithoutBlanks(std::string text) {
    std::erase(text, ' ');
    return text;
}

inline std::string Ask(Simulation::SimulatedTransmitter& device, const std::string& sent) {
    size_t end = 0;
    const auto command = static_cast<uint8_t>(std::stoi(sent, &end));
    const auto data = CConversions::to_byte_array(FromUtf8(WithoutBlanks(sent.substr(end))));
    const auto reply = device.Answer(command, data);
    if (!reply)
        return "nothing";
    std::vector<uint8_t> bytes = {reply->firstStatus, reply->deviceStatus};
    bytes.insert(bytes.end(), reply->data.begin(), reply->data.end());
    return ToUtf8(CConversions::to_hex_string(bytes));
}

inline void Converse(Simulation::SimulatedTransmitter& device,
                     std::initializer_list<ExpectedExchange> conversation) {
    for (const ExpectedExchange& line : conversation)
        EXPECT_EQ(Ask(device, line.sent), WithoutBlanks(line.expected)) << line.sent;
}
