/*
 * Carries a request to the device and its reply back, and spoils the exchange according to the
 * injected fault. Exchange first takes a fault, which may break the link, then counts the request,
 * lets Transmit produce the reply, applies the distortion, counts the reply and tells the
 * observer. The observer thus sees what the master gets. A broken link stays broken until Connect
 * succeeds.
 */
#include "frame/simulation/HartLine.h"

#include <utility>

namespace Simulation {

std::optional<Telegram> HartLine::Exchange(uint8_t command, std::span<const uint8_t> request) {
    // Tested before TakeFault, so an exchange without a link uses up no fault.
    if (!m_connected)
        return {};
    const std::optional<Fault> fault = TakeFault();
    if (fault == Fault::LinkLost) {
        m_connected = false;
        return {};
    }

    constexpr size_t requestPreambles = 5;
    Count(requestPreambles, request.size());
    ++m_traffic.exchanges;
    std::optional<Telegram> reply = Transmit(command, request, fault);
    if (reply && distortion)
        distortion(*reply);
    constexpr size_t statusBytes = 2;
    // Counted after the distortion, so a changed length shows in the traffic.
    if (reply)
        Count(m_device->ResponsePreambles(), statusBytes + reply->data.size());
    if (observer)
        observer(command, request, reply ? &*reply : nullptr);
    return reply;
}

bool HartLine::Connect() {
    // A failed attempt uses up one fault. After Inject(LinkLost, 3) one exchange breaks the link,
    // two attempts fail and the third succeeds.
    const bool isLost = m_faultsLeft != 0 && m_fault == Fault::LinkLost;
    if (isLost)
        TakeFault();
    return m_connected = !isLost;
}

void HartLine::Inject(Fault fault, int times) {
    m_fault = fault;
    m_faultsLeft = times;
}

std::optional<Fault> HartLine::TakeFault() {
    if (m_faultsLeft == 0)
        return {};
    // Always is negative and must not be counted down; Repair ends it.
    if (m_faultsLeft != Always)
        --m_faultsLeft;
    return m_fault;
}

std::optional<Telegram> HartLine::Transmit(uint8_t command, std::span<const uint8_t> request,
                                           std::optional<Fault> fault) {
    constexpr uint8_t busy = 32, unknownCode = 99, parityError = 0x88;
    // These three faults return before the device is asked: the command isn't executed, and the
    // remembered reply stays.
    if (fault == Fault::Busy)
        return Telegram{command, busy, m_device->State().DeviceStatus()};
    if (fault == Fault::CommunicationError)
        return Telegram{command, parityError};
    if (fault == Fault::UnknownResponseCode)
        return Telegram{command, unknownCode, m_device->State().DeviceStatus()};

    std::optional<Telegram> reply = m_device->Answer(command, request);
    // Remembers the reply before it is damaged below. The first late reply may be empty, as there
    // was none before it.
    std::optional<Telegram> previous = std::exchange(m_previous, reply);
    if (fault == Fault::LateReply)
        return previous;
    if (fault == Fault::NoReply || !reply)
        return {};
    if (fault == Fault::ShortReply)
        reply->data.resize(reply->data.size() / 2);
    if (fault == Fault::LongReply)
        reply->data.insert(reply->data.end(), 3, 0xFF);
    if (fault == Fault::WrongCommand)
        ++reply->command;
    return reply;
}

// With 5 preambles and 4 data bytes a request takes 18 bytes.
void HartLine::Count(size_t preambles, size_t data) {
    constexpr size_t delimiter = 1, longAddress = 5, command = 1, count = 1, checksum = 1;
    m_traffic.bytes += preambles + delimiter + longAddress + command + count + data + checksum;
}

} // namespace Simulation
