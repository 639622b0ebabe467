#include "frame/simulation/Sensor.h"

#include <cmath>
#include <numbers>

namespace Simulation {

double Process::At(Clock::time_point time) const {
    const std::chrono::duration<double> seconds = time.time_since_epoch();
    return mean + swing * std::sin(2 * std::numbers::pi * std::fmod(seconds.count(), period) / period);
}

double Sensor::Measure() {
    const Clock::time_point now = Now();
    if (m_lastMeasured && m_damping > 0 && std::isfinite(m_damped)) {
        const std::chrono::duration<double> passed = now - *m_lastMeasured;
        m_damped += (Pressure() - m_damped) * (1 - std::exp(-passed.count() / m_damping));
    } else {
        m_damped = Pressure();
    }
    m_lastMeasured = now;
    return m_damped;
}

void Sensor::TrimGain(double pressure, double lowerTrimPoint) {
    const double factor = (pressure - lowerTrimPoint) / (Pressure() - lowerTrimPoint);
    m_gain *= factor;
    m_offset = lowerTrimPoint + (m_offset - lowerTrimPoint) * factor;
}

} // namespace Simulation
