#include "ui/online/pages/FreshReadings.h"

#include "ui/framework/utilities/Guard.h"
#include "ui/online/ResponseCodeInfo.h"

namespace {
constexpr uint8_t ReadPrimaryVariable = 1;
constexpr uint8_t ReadLoopCurrent = 2;
/// It brings both. The DTM skips a read of either while this command waits.
constexpr uint8_t ReadDynamicVariables = 3;
/// Its transaction 0 is for the PV.
constexpr uint8_t ReadScaling = 133;
} // namespace

void CFreshReadings::OnReply(std::u16string_view responseCodeInfo) {
    ResponseCodeInfo reply;
    // The DTM takes no data from a reply with a response code, be it only a warning.
    if (!Guarded([&] { reply.Parse(responseCodeInfo); }) || reply.GetResponseCode() != 0)
        return;
    const uint8_t command = reply.GetCommandNumber();
    if (command == ReadPrimaryVariable || command == ReadDynamicVariables)
        m_primaryValue = true;
    if (command == ReadLoopCurrent || command == ReadDynamicVariables)
        m_loopCurrent = true;
    if (command == ReadScaling && reply.commandTransaction == 0)
        m_offset = true;
}
