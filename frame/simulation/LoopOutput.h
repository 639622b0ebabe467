// The 4 to 20 mA output of the transmitter.
#pragma once

#include <algorithm>
#include <optional>

namespace Simulation {

class LoopOutput {
public:
    static constexpr double Lowest = 3.6F;
    static constexpr double Highest = 22;

    /// The nominal loop current in mA, for a PV at `percent` of the range.
    double Current(double percent) const {
        return m_fixed.value_or(std::clamp(Wanted(percent), LowerSaturation, UpperSaturation));
    }
    bool IsSaturated(double percent) const { return !m_fixed && Current(percent) != Wanted(percent); }

    void Fix(double current) { m_fixed = current; }
    void Release() { m_fixed.reset(); }
    std::optional<double> FixedAt() const { return m_fixed; }

    /// What a reference meter in the loop shows. Before a trim the converter is a little off.
    double MeterReading(double percent) const { return m_offset + m_gain * Current(percent); }

    // The trims take the reading of a reference meter, at 4 and at 20 mA.
    void TrimZero(double reading) { m_offset += 4 - reading; }
    void TrimGain(double reading) {
        const double factor = (20 - 4) / (reading - 4);
        m_gain *= factor;
        m_offset = 4 + (m_offset - 4) * factor;
    }

private:
    static constexpr double LowerSaturation = 3.8;
    static constexpr double UpperSaturation = 20.8;

    static double Wanted(double percent) { return 4 + 16 * percent / 100; }

    std::optional<double> m_fixed;
    double m_gain = 1.002;
    double m_offset = 0.015;
};

} // namespace Simulation
