/*
 * Keeps the unit, scaling and transfer function of one variable consistent and computes its value
 * from a pressure and a percentage of the range. A linear variable is a pressure with an offset;
 * the square root functions make it a flow.
 */
#include "frame/simulation/MeasuredVariable.h"

#include <algorithm>
#include <cmath>

namespace Simulation {

MeasuredVariable::MeasuredVariable(uint8_t revision, uint8_t unit)
    : m_revision(revision)
    , m_unit(FindUnit(unit, revision)) {}

bool MeasuredVariable::SetUnit(uint8_t code) {
    const Unit* unit = FindUnit(code, m_revision);
    // Refuses a pressure unit for a flow and any other unit for a pressure.
    if (!unit || unit->quantity == Quantity::None || unit->IsPressure() == IsFlow())
        return false;
    // Both conversions need the old unit, so m_unit changes last.
    flow = static_cast<float>(Convert(flow, *m_unit, *unit));
    offset = static_cast<float>(Convert(offset, *m_unit, *unit));
    m_unit = unit;
    return true;
}

bool MeasuredVariable::SetTransferFunction(uint8_t code) {
    using namespace TransferFunction;
    const bool known = code == Linear || code == SquareRoot || code == AlternativeSquareRoot ||
                       (code == SquareRootWithCutoff && m_revision >= 2);
    if (!known)
        return false;

    const bool wasFlow = IsFlow();
    m_transferFunction = code;
    if (IsFlow() == wasFlow)
        return true;
    // Remembered for the way back to Linear. A change from one root function to another has
    // already returned and keeps the scaling.
    if (IsFlow())
        m_pressureUnit = m_unit;
    m_unit = IsFlow() ? FindUnit(UnitCode::Percent, m_revision) : m_pressureUnit;
    flow = IsFlow() ? 100.0F : 0.0F;
    offset = 0;
    return true;
}

double MeasuredVariable::Value(double pressure, double percent) const {
    return IsFlow() ? flow * Percent(percent) / 100 : pressure / m_unit->size + offset;
}

double MeasuredVariable::Percent(double percent) const {
    if (!IsFlow())
        return percent;
    // A quarter of the range gives 10 * 5 = 50 % flow. Negative percentages count as zero.
    const double root = 10 * std::sqrt(std::max(0.0, percent));
    const bool isCutOff = m_transferFunction == TransferFunction::SquareRootWithCutoff && root < cutoff;
    return isCutOff ? 0 : root;
}

} // namespace Simulation
