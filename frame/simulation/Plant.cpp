#include "frame/simulation/Plant.h"

namespace Simulation {

void Plant::SetCondition(Condition condition) {
    constexpr uint8_t anotherType = 99;
    m_condition = condition;
    m_transmitter.SetWriteProtected(condition == Condition::WriteProtected);
    m_transmitter.State().settings.deviceType =
        condition == Condition::OtherDevice ? anotherType : m_deviceType;
    if (condition == Condition::Busy)
        m_line.Inject(Fault::Busy, HartLine::Always);
    else if (condition == Condition::Gone)
        m_line.Inject(Fault::NoReply, HartLine::Always);
    else if (condition == Condition::Unplugged)
        m_line.Inject(Fault::LinkLost, HartLine::Always);
    else
        m_line.Repair();
}

} // namespace Simulation
