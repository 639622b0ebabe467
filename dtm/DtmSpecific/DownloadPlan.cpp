#include "dtm/DtmSpecific/DownloadPlan.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DtmSpecific/ParameterAccess.h"

#include <algorithm>

using namespace Transmitter;

CDownloadPlan::CDownloadPlan(IVirtualMemory& offline)
    : m_offline(offline) {
    const CDataSetLock lock(m_offline);
    m_userValues = m_offline.GetBuffer(IVirtualMemory::Buffer::Edit);
}

std::vector<ParameterId> CDownloadPlan::FindUnsupportedCodes() const {
    const CDataSetLock lock(m_offline);
    const uint8_t revision = GetCode(m_offline, transmitter_revision);
    std::vector<ParameterId> unsupported;
    const auto check = [&](ParameterId id, std::span<const CPossibleEnumValue> known) {
        if (std::ranges::find(known, *UserValue(id), &CPossibleEnumValue::value) == known.end())
            unsupported.push_back(id);
    };
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        check(output->transferFunction, TransferFunctionsOf(revision));
        check(output->units, output->UnitsOf(revision, *UserValue(output->transferFunction)));
    }
    check(varPVRangeUnits, PrimaryOutput.UnitsOf(revision, Linear));
    return unsupported;
}

bool CDownloadPlan::LacksModelCode() const {
    const CDataSetLock lock(m_offline);
    return HasFlow() && !m_offline.GetPrimitiveParameter(modelcode).IsAvailable();
}

bool CDownloadPlan::IsSkipped(ParameterId id) const {
    const CDataSetLock lock(m_offline);
    // The differential-pressure models are the ones made for measuring flow.
    const bool isFlowModel =
        m_offline.GetPrimitiveParameter(modelcode).GetEngineeringValue().starts_with(u"RTQ");
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        if (id == output->units)
            return IsFlow(*output) && !isFlowModel;
        if (id == output->factor)
            return IsFlow(*output) != isFlowModel;
        if (id == output->offset)
            return HasFlow();
    }
    return false;
}

bool CDownloadPlan::MatchesDevice(ParameterId id) const {
    const CDataSetLock lock(m_offline);
    const CPrimitiveParameter& parameter = m_offline.GetPrimitiveParameter(id);
    const CPrimitiveParameter* unit = parameter.GetUnitParameter();
    return parameter.IsAvailable() && HasUserValue(id) &&
           (!unit || HasUserValue(static_cast<ParameterId>(unit->GetParameterId())));
}

void CDownloadPlan::RestoreOutputs() const {
    const CDataSetLock lock(m_offline);
    // A hidden factor or offset travels with the visible one in command 128. It keeps the transmitter's
    // value.
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput})
        for (const ParameterId id : {output->units, IsFlow(*output) ? output->factor : output->offset})
            Restore(id);
}

void CDownloadPlan::Restore(ParameterId id) const {
    const CDataSetLock lock(m_offline);
    m_offline.GetPrimitiveParameter(id).SetAvailable(true);
    if (!HasUserValue(id))
        m_offline.SetRawValue(id, UserValue(id));
}

const uint8_t* CDownloadPlan::UserValue(ParameterId id) const {
    return &m_userValues.Bytes()[m_offline.GetPrimitiveParameter(id).GetValueWrapper().GetOffset()];
}

bool CDownloadPlan::HasUserValue(ParameterId id) const {
    return m_offline.GetPrimitiveParameter(id).GetValueWrapper().IsEqualToBuffer(m_userValues);
}

bool CDownloadPlan::IsFlow(const OutputRow& output) const {
    return *UserValue(output.transferFunction) != Linear;
}

bool CDownloadPlan::HasFlow() const { return IsFlow(PrimaryOutput) || IsFlow(SecondaryOutput); }
