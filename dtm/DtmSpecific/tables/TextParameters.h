// The transmitter's texts and its date.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterRow.h"

namespace Transmitter {

/// Until the transmitter tells its model code.
inline constexpr std::u16string_view UnknownModel = u"unknown";

/// Ascending by id.
inline constexpr ParameterRow TextParameters[] = {
    {PARAMETER(firmware_version_string), .type = Ascii, .length = 10,
     .label = u"firmware_version_string_Label", .help = u"firmware_version_string_Help"},
    {PARAMETER(message), .type = PackedAscii, .access = ReadWrite, .length = 32, .text = u"MESSAGE",
     .label = u"message", .help = u"message_help"},
    {PARAMETER(descriptor), .type = PackedAscii, .access = ReadWrite, .length = 16, .text = u"DISCRIPTOR",
     .label = u"descriptor", .help = u"discriptor_help"},
    {PARAMETER(date), .type = Date, .access = ReadWrite, .label = u"date", .help = u"date_help"},
    {PARAMETER(modelcode), .type = Ascii, .length = 16, .text = UnknownModel, .label = u"modelcode",
     .help = u"modelcode_help"},
};

} // namespace Transmitter
