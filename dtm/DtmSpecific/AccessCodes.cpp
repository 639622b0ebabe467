#include "dtm/DtmSpecific/AccessCodes.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/exchange/IHARTCommunication.h"
#include "dtm/DtmSpecific/tables/ResponseCodes.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/xml/XMLUtilities.h"

#include <algorithm>

AccessCodes ReadAccessCodes(const IXMLDOMDocument2& settings) {
    AccessCodes codes;
    const auto read = [&](std::u16string_view name, AccessCodes::Code& code) {
        const std::vector<uint8_t> bytes = CConversions::to_byte_array(
            CXMLUtilities::GetAttributeValue(settings, u"//add[@key='AccessCodes']", name));
        if (bytes.size() == code.size())
            std::ranges::copy(bytes, code.begin());
    };
    LogErrors([&] {
        read(u"A", codes.a);
        read(u"B", codes.b);
    });
    return codes;
}

bool WasAccessCodeRefused(const ICommunication& communication) {
    const HartStatus status = dynamic_cast<const IHARTCommunication&>(communication).GetLastStatus();
    return status.kind == HartStatus::Kind::CommandResponse &&
           (status.value == Transmitter::InvalidSelection.code ||
            status.value == Transmitter::AccessRestricted.code);
}
