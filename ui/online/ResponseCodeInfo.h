// The transmitter's answer to a HART command, as the DTM reports it with ResponseCodeReceived.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct ResponseCodeInfo {
    /// Throws the COM error E_POINTER when the text is no `ResponseCodeInfo` element, and the error of
    /// CConversions::to_byte when a number is missing or is no byte. The caller guards it.
    void Parse(std::u16string_view xml);

    uint8_t GetCommandNumber() const { return commandNumber; }
    /// 0 is success.
    uint8_t GetResponseCode() const { return responseCode; }
    /// The device has carried out the command all the same.
    bool IsWarning() const { return responseCodeType == 1 || responseCodeType == 2; }
    const std::u16string& GetResponseCodeDescription() const { return responseCodeDescription; }

    uint8_t commandNumber = 0;
    uint8_t commandTransaction = 0;
    uint8_t responseCode = 0;
    int32_t responseCodeType = 0;
    std::u16string responseCodeDescription;
    std::u16string responseCodeHelp;
};
