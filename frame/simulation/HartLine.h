// The line between a HART master and one device, with everything that can go wrong on it.
#pragma once

#include "frame/simulation/SimulatedTransmitter.h"

#include <chrono>
#include <functional>

namespace Simulation {

enum class Fault {
    /// The device executes the command, but its reply is lost.
    NoReply,
    /// The reply to the previous request arrives instead.
    LateReply,
    Busy,
    /// The device received the request damaged.
    CommunicationError,
    ShortReply,
    LongReply,
    WrongCommand,
    UnknownResponseCode,
    /// The connection breaks and has to be made again.
    LinkLost,
};

/// What went over the line.
struct Traffic {
    uint32_t exchanges = 0;
    uint32_t bytes = 0;

    /// At 1200 bit/s, without the device's processing time.
    std::chrono::duration<double> Duration() const {
        constexpr int bitsPerByte = 11, bitsPerSecond = 1200;
        return std::chrono::duration<double>(double(bytes) * bitsPerByte / bitsPerSecond);
    }
};

/// One thread at a time. The device outlives the line.
class HartLine {
public:
    static constexpr int Always = -1;

    explicit HartLine(SimulatedTransmitter& device)
        : m_device(&device) {}

    /// Empty when no reply comes in time.
    std::optional<Telegram> Exchange(uint8_t command, std::span<const uint8_t> request);
    bool IsConnected() const { return m_connected; }
    /// False while the link is lost.
    bool Connect();

    /// The fault affects the next `times` exchanges; LinkLost also affects attempts to connect.
    void Inject(Fault fault, int times = 1);
    void Repair() { m_faultsLeft = 0; }
    /// Puts another device on the line.
    void Replace(SimulatedTransmitter& device) { m_device = &device; }

    const Traffic& GetTraffic() const { return m_traffic; }
    void ResetTraffic() { m_traffic = {}; }

    /// Changes each reply on its way, for what no named fault covers.
    std::function<void(Telegram& reply)> distortion;
    /// Sees each request and the reply that came, null when none did.
    std::function<void(uint8_t command, std::span<const uint8_t> request, const Telegram* reply)> observer;

private:
    std::optional<Fault> TakeFault();
    std::optional<Telegram> Transmit(uint8_t command, std::span<const uint8_t> request,
                                     std::optional<Fault> fault);
    void Count(size_t preambles, size_t data);

    SimulatedTransmitter* m_device;
    bool m_connected = true;
    Fault m_fault{};
    int m_faultsLeft = 0;
    std::optional<Telegram> m_previous;
    Traffic m_traffic;
};

} // namespace Simulation
