#include "frame/simulation/SimulatedTransmitter.h"

#include "frame/simulation/CommandTable.h"

#include <algorithm>
#include <utility>

namespace Simulation {

namespace {

const Command* FindCommand(uint8_t number, uint8_t revision) {
    for (const auto commands : {UniversalCommands(), CommonPracticeCommands(), DeviceCommands()}) {
        const auto command = std::ranges::find(commands, number, &Command::number);
        if (command != commands.end())
            return revision >= command->sinceRevision ? &*command : nullptr;
    }
    return nullptr;
}

} // namespace

std::optional<Telegram> SimulatedTransmitter::Answer(uint8_t command, std::span<const uint8_t> data) {
    constexpr uint8_t coldStart = 0x20;
    const uint8_t started = std::exchange(m_state.coldStart, false) ? coldStart : 0;
    try {
        ReplyBytes bytes;
        const uint8_t code = Execute(command, RequestBytes(data), bytes);
        Telegram reply{command, code, static_cast<uint8_t>(started | m_state.DeviceStatus())};
        if (ResponseCode::IsDone(code))
            reply.data = bytes.Take();
        return reply;
    } catch (const ForAnotherDevice&) {
        return {};
    }
}

uint8_t SimulatedTransmitter::Execute(uint8_t number, RequestBytes request, ReplyBytes& reply) {
    const Command* command = FindCommand(number, m_state.settings.revision);
    if (!command || std::ranges::count(m_state.settings.missingCommands, number))
        return ResponseCode::NotImplemented;
    if (m_state.writeProtected && command->effect != Command::Effect::None)
        return ResponseCode::InWriteProtectMode;
    try {
        const uint8_t code = command->execute(m_state, request, reply);
        if (ResponseCode::IsDone(code) && command->effect == Command::Effect::Configures)
            m_state.configurationChanged = true;
        return code;
    } catch (const TooFewBytes&) {
        return ResponseCode::TooFewDataBytes;
    }
}

} // namespace Simulation
