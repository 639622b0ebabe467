// The access codes for command 127, which reads the model code and the display setting.
#pragma once

#include <array>
#include <cstdint>
#include <string>

class ICommunication;
class IXMLDOMDocument2;

/// Settings of the installation; they never go into a log. Without them the device refuses the command.
struct AccessCodes {
    using Code = std::array<uint8_t, 2>;

    Code a{};
    Code b{};
};

/// Reads them from the DTM's settings: <add key='AccessCodes' A='0102' B='0304'/>. A missing or malformed
/// code stays zero; the letters of the malformed ones are appended to the text.
AccessCodes ReadAccessCodes(const IXMLDOMDocument2& settings, std::u16string& malformed);

/// Call it right after a read with command 127: whether the transmitter keeps the value to itself, for want
/// of the right access code or for another reason.
bool WasRefused(const ICommunication& communication);
