// A dynamic variable that the transmitter derives from the pressure: a pressure or a flow.
#pragma once

#include "frame/simulation/Units.h"

#include <cstdint>

namespace Simulation {

namespace TransferFunction {
constexpr uint8_t Linear = 0;
constexpr uint8_t SquareRoot = 240;
constexpr uint8_t AlternativeSquareRoot = 241;
constexpr uint8_t SquareRootWithCutoff = 242;
} // namespace TransferFunction

class MeasuredVariable {
public:
    explicit MeasuredVariable(uint8_t revision, uint8_t unit);

    const Unit& GetUnit() const { return *m_unit; }
    uint8_t GetTransferFunction() const { return m_transferFunction; }
    bool IsFlow() const { return m_transferFunction != TransferFunction::Linear; }

    /// False, changing nothing, for a unit of the wrong quantity. Flow and offset are converted to the new
    /// unit.
    bool SetUnit(uint8_t code);
    /// Switching to a flow selects percent; switching back restores the last pressure unit.
    bool SetTransferFunction(uint8_t code);

    /// In the variable's unit. `percent` is the pressure as a percentage of the range.
    double Value(double pressure, double percent) const;
    /// The variable as a percentage of its own range.
    double Percent(double percent) const;

    /// The flow at the upper range value.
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
