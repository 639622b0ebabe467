#include "dtm/DeviceModel/exchange/HARTIdentificationService.h"

#include "dtm/DeviceModel/exchange/AutoHARTAccessRelease.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"

bool CHARTIdentificationService::IsExpectedDeviceTypeConnected() {
    return LogErrors(false, [&] {
        constexpr uint8_t readUniqueIdentifier = 0;
        HartStatus status;
        const std::u16string reply = ExchangeOwned(m_access, 10000, readUniqueIdentifier, {}, status);
        if (m_acceptsAnyDevice)
            return !reply.empty();
        const std::vector<uint8_t> bytes = CConversions::to_byte_array(reply);
        return bytes.size() > 5 && HartDeviceKind{bytes[1], bytes[2], bytes[5]} == m_expected;
    });
}
