// The requests of the FDTHARTCommunicationSchema.
#pragma once

#include "dtm/base/versions/SchemaVersion.h"

#include <cstdint>
#include <string>
#include <string_view>

class CHartXMLBuilder {
public:
    /// The system tag is written from schema version 1.2.1.0 on, unless it is empty.
    static std::u16string BuildConnectRequest(std::u16string_view tag, uint8_t shortAddress,
                                              std::u16string_view systemTag, const SchemaVersion& version);
    static std::u16string BuildDisconnectRequest(std::u16string_view reference);
    /// The data are two hexadecimal digits for each byte; they may be empty.
    static std::u16string BuildDataExchangeRequest(uint8_t command, std::u16string_view reference,
                                                   std::u16string_view data);
    static std::u16string BuildAbort(std::u16string_view reference);

    /// The version that the frame's HART schema declares; 0.0.0.0 when that cannot be found out.
    static SchemaVersion GetBuilderSchemaVersion();
};
