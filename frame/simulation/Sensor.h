// The pressure sensor, with its trim and damping, and the process that acts on it.
#pragma once

#include "platform/threads/Clock.h"

#include <optional>

namespace Simulation {

/// A pressure that swings about a mean, in Pa.
struct Process {
    double mean = 24000;
    double swing = 1500;
    double period = 40;

    double At(Clock::time_point time) const;
};

/// Pressures are in Pa.
class Sensor {
public:
    static constexpr double LowerLimit = -1e5;
    static constexpr double UpperLimit = 1e5;
    static constexpr double MinimumSpan = 1e3;
    /// A limit that comes back in another unit is a rounded number.
    static constexpr double Rounding = 0.1;

    /// Sets the process pressure from now on.
    void Expose(const Process& process) { m_process = process; }

    /// The current reading, trimmed but not damped.
    double Pressure() const { return m_gain * m_process.At(Now()) + m_offset; }
    /// The same, damped.
    double Measure();
    void SetDamping(double seconds) { m_damping = seconds; }

    // A trim tells the sensor the true value of the pressure that is applied now.
    void TrimZero(double pressure) { m_offset += pressure - Pressure(); }
    /// Keeps what is measured at the lower trim point.
    void TrimGain(double pressure, double lowerTrimPoint);

private:
    Process m_process;
    double m_gain = 1;
    double m_offset = 0;
    double m_damping = 0;
    double m_damped = 0;
    std::optional<Clock::time_point> m_lastMeasured;
};

} // namespace Simulation
