#include "dtm/DeviceModel/exchange/HARTIdentificationService.h"

#include "dtm/DeviceModel/exchange/AutoHARTAccessRelease.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"

DeviceIdentity CHARTIdentificationService::Identify() {
    return LogErrors(DeviceIdentity::Unknown, [&] {
        constexpr uint8_t readUniqueIdentifier = 0;
        HartStatus status;
        const std::u16string reply = ExchangeOwned(m_access, 10000, readUniqueIdentifier, {}, status);
        if (m_acceptsAnyDevice && !reply.empty())
            return DeviceIdentity::Expected;
        const std::vector<uint8_t> bytes = CConversions::to_byte_array(reply);
        if (bytes.size() <= 5)
            return DeviceIdentity::Unknown;
        const bool expected = HartDeviceKind{bytes[1], bytes[2], bytes[5]} == m_expected;
        return expected ? DeviceIdentity::Expected : DeviceIdentity::Other;
    });
}
