/*
 * Parses the two-byte codes out of the settings, and tells a refused read from one that failed for
 * a passing reason.
 */
#include "dtm/DtmSpecific/AccessCodes.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/exchange/IHARTCommunication.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/xml/XMLUtilities.h"

#include <algorithm>
#include <tuple>

AccessCodes ReadAccessCodes(const IXMLDOMDocument2& settings, std::u16string& malformed) {
    AccessCodes codes;
    const auto read = [&](std::u16string_view name, AccessCodes::Code& code) {
        const std::u16string text =
            CXMLUtilities::GetAttributeValue(settings, u"//add[@key='AccessCodes']", name);
        std::vector<uint8_t> bytes;
        // Text that cannot be converted leaves `bytes` empty and so fails the size test, like
        // '01', which gives one byte instead of two.
        std::ignore = KeepError([&] { bytes = CConversions::to_byte_array(text); });
        if (bytes.size() == code.size())
            std::ranges::copy(bytes, code.begin());
        else if (!text.empty())
            malformed += name;
    };
    read(u"A", codes.a);
    read(u"B", codes.b);
    return codes;
}

bool WasRefused(const ICommunication& communication) {
    const HartStatus status = dynamic_cast<const IHARTCommunication&>(communication).GetLastStatus();
    // A busy device or a communication error says nothing about access, so neither counts as a
    // refusal.
    return !status.IsSuccess() && !status.IsCommunicationError() && !status.IsBusy();
}
