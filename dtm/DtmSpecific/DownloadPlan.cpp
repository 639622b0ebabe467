/*
 * Weighs the user's values, which the constructor copies from the edit buffer, against what the
 * data set holds at the moment of the call. The checks take the transfer functions from the copy,
 * but the model code, the revision and the test for a value from the data set, so replies can
 * change their answers. The two restoring methods write the copy back.
 */
#include "dtm/DtmSpecific/DownloadPlan.h"

#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/tables/TransferLists.h"

using namespace Transmitter;

CDownloadPlan::CDownloadPlan(IVirtualMemory& offline)
    : m_offline(offline)
    , m_user(offline, IVirtualMemory::Buffer::Edit) {}

std::vector<ParameterId> CDownloadPlan::FindUnsupportedCodes() const {
    const CDataSetLock lock(m_offline);
    const uint8_t revision = GetCode(m_offline, transmitter_revision);
    std::vector<ParameterId> unsupported;
    const auto check = [&](ParameterId id, std::span<const CPossibleEnumValue> known) {
        // A code of "not used" is not reported here; IsSkipped leaves it out of the download.
        if (HasValue(id) && std::ranges::find(known, UserCode(id), &CPossibleEnumValue::value) == known.end())
            unsupported.push_back(id);
    };
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        check(output->transferFunction, TransferFunctionsOf(revision));
        check(output->units, output->UnitsOf(revision, UserCode(output->transferFunction)));
    }
    // The range unit is checked as for a linear output, whatever transfer function is chosen.
    check(varPVRangeUnits, PrimaryOutput.UnitsOf(revision, Linear));
    return unsupported;
}

bool CDownloadPlan::LacksModelCode() const {
    const CDataSetLock lock(m_offline);
    return HasFlow() && !m_offline.GetPrimitiveParameter(modelcode).IsAvailable();
}

bool CDownloadPlan::IsSkipped(ParameterId id) const {
    const CDataSetLock lock(m_offline);
    if (!HasValue(id))
        return true;
    // The differential-pressure models are the ones made for measuring flow.
    const bool isFlowModel =
        m_offline.GetPrimitiveParameter(modelcode).GetEngineeringValue().starts_with(u"RTQ");
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        if (id == output->units)
            return IsFlow(*output) && !isFlowModel;
        // One command carries both.
        if ((id == output->factor || id == output->offset) && !HasValue(output->units))
            return true;
        // Written only when function and model fit: flow on a flow model, or linear on another.
        // Linear on an RTQ model gives false != true and is skipped.
        if (id == output->factor)
            return IsFlow(*output) != isFlowModel;
        // A flow on either output rules out both offsets, even that of a linear output.
        if (id == output->offset)
            return HasFlow();
    }
    return false;
}

bool CDownloadPlan::MatchesDevice(ParameterId id) const {
    const CDataSetLock lock(m_offline);
    const CSettingValues device(m_offline);
    const CPrimitiveParameter& parameter = m_offline.GetPrimitiveParameter(id);
    const CPrimitiveParameter* unit = parameter.GetUnitParameter();
    // Zero is taken as the same in any unit; another value must agree in its unit too.
    const bool isSameInAnyUnit = !unit || parameter.GetValueWrapper().GetDouble() == 0;
    return parameter.IsAvailable() && m_user.Agrees(id, device) &&
           (isSameInAnyUnit || m_user.Agrees(unit->GetParameterId(), device));
}

void CDownloadPlan::RestoreVisible() const {
    const CDataSetLock lock(m_offline);
    for (const ParameterId id : DownloadList)
        if (m_user.Counts(id))
            Restore(id);
    Restore(varPVRangeUnits);
}

void CDownloadPlan::RestoreAll() const {
    const CDataSetLock lock(m_offline);
    std::ranges::for_each(DownloadList, [this](ParameterId id) { Restore(id); });
    Restore(varPVRangeUnits);
}

void CDownloadPlan::Restore(ParameterId id) const {
    CPrimitiveParameter& parameter = m_offline.GetPrimitiveParameter(id);
    // Done before the comparison, so that an equal value, which is not stored again, becomes
    // available too.
    parameter.SetAvailable(true);
    if (!parameter.GetValueWrapper().IsEqualToBuffer(m_user.Buffer()))
        m_offline.SetRawValue(id, m_user.Get(id).data());
}

// Looks at the data set, not at the user's copy. NaN and infinity count as no value for a Float,
// as does NotUsed for an Enum8; other types always pass.
bool CDownloadPlan::HasValue(ParameterId id) const {
    const CPrimitiveParameter& parameter = m_offline.GetPrimitiveParameter(id);
    if (parameter.GetValueType() == ValueType::Enum8)
        return parameter.GetValueWrapper().GetUInt8() != NotUsed;
    return parameter.GetValueType() != ValueType::Float ||
           std::isfinite(parameter.GetValueWrapper().GetFloat());
}

bool CDownloadPlan::IsFlow(const OutputRow& output) const {
    return UserCode(output.transferFunction) != Linear;
}

bool CDownloadPlan::HasFlow() const { return IsFlow(PrimaryOutput) || IsFlow(SecondaryOutput); }
