#include "dtm/DtmSpecific/TransferFunctionUpdater.h"

#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/RangeValues.h"

#include <utility>

using namespace Transmitter;

void CTransferFunctionUpdater::AfterValueChanged() {
    const uint8_t function = GetCode(DataSet(), m_output.transferFunction);
    const uint8_t before = std::exchange(m_lastFunction, function).value_or(function);
    Update();
    // A factor in percent only makes sense as the whole of it.
    if (function != before && !IsLinear() && GetCode(DataSet(), m_output.units) == Percent) {
        std::u16string ignored;
        GetNumber(DataSet(), m_output.factor).SetFromEngineeringValue(u"100.0", ignored);
    }
}

void CTransferFunctionUpdater::AfterRawValueStored() {
    m_lastFunction = GetCode(DataSet(), m_output.transferFunction);
    Update();
}

void CTransferFunctionUpdater::Update() {
    OfferUnits();
    LimitRange();
    ShowRangeUnit(DataSet());

    const auto show = [this](ParameterId id, bool visible) {
        DataSet().GetPrimitiveParameter(id).SetVisible(visible);
    };
    show(m_output.cutoff, GetCode(DataSet(), m_output.transferFunction) == AdjustableCutoff);
    show(m_output.factor, !IsLinear());
    show(m_output.offset, IsLinear());
    if (m_output.display)
        show(*m_output.display, IsLinear());
}

void CTransferFunctionUpdater::OfferUnits() {
    const bool basic = GetCode(DataSet(), transmitter_revision) < 2;
    CEnumParameter& units = GetEnumeration(DataSet(), m_output.units);
    if (IsLinear())
        units.SetPossibleValues(basic ? m_output.basicPressureUnits : m_output.pressureUnits);
    else
        units.SetPossibleValues(basic ? m_output.basicFlowUnits : m_output.flowUnits);

    if (!units.IsDefinedValue(units.GetValue())) {
        // Nobody has chosen the new unit: the range stays what it was, in the unit that it was entered in.
        const uint8_t rangeUnit = GetCode(DataSet(), varPVRangeUnits);
        units.GetValueWrapper().SetUInt8(IsLinear() ? m_output.pressureUnit : Percent);
        GetEnumeration(DataSet(), varPVRangeUnits).GetValueWrapper().SetUInt8(rangeUnit);
        units.SetValueState(ValueState::Substituted);
    }
}

void CTransferFunctionUpdater::LimitRange() {
    if (!IsLinear())
        LimitRangeToFlow(DataSet());
    else if (GetCode(DataSet(), primary_output_transfer_function) == Linear &&
             GetCode(DataSet(), secondary_output_transfer_function) == Linear)
        OpenRange(DataSet());
}

bool CTransferFunctionUpdater::IsLinear() const {
    return GetCode(DataSet(), m_output.transferFunction) == Linear;
}
