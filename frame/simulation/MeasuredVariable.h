// What the transmitter makes of the pressure for one of its variables: a pressure, or a flow.
#pragma once

#include "frame/simulation/Units.h"

#include <cstdint>

namespace Simulation {

namespace TransferFunction {
constexpr uint8_t Linear = 0;
constexpr uint8_t SquareRoot = 240;
constexpr uint8_t SquareRootToo = 241;
constexpr uint8_t SquareRootWithCutoff = 242;
} // namespace TransferFunction

class MeasuredVariable {
public:
    explicit MeasuredVariable(uint8_t revision, uint8_t unit);

    const Unit& GetUnit() const { return *m_unit; }
    uint8_t GetTransferFunction() const { return m_transferFunction; }
    bool IsFlow() const { return m_transferFunction != TransferFunction::Linear; }

    /// False, and without effect, for a unit that doesn't measure what the variable is. Flow and offset go
    /// over into the new unit.
    bool SetUnit(uint8_t code);
    /// A pressure that becomes a flow is told in percent, a flow that becomes a pressure in its last unit.
    bool SetTransferFunction(uint8_t code);

    /// In the variable's unit. `percent` is where the pressure is in the range.
    double Value(double pressure, double percent) const;
    /// Where the variable is in its own range.
    double Percent(double percent) const;

    /// At the upper range value.
    float flow = 0;
    /// Added to a pressure.
    float offset = 0;
    /// In percent of the flow.
    float cutoff = 0;

private:
    uint8_t m_revision;
    const Unit* m_unit;
    const Unit* m_pressureUnit = m_unit;
    uint8_t m_transferFunction = TransferFunction::Linear;
};

} // namespace Simulation
