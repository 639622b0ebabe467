#include "dtm/DtmSpecific/VatnorDownloadService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DtmSpecific/AccessCodes.h"
#include "dtm/DtmSpecific/DownloadPlan.h"
#include "dtm/DtmSpecific/ParameterNames.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"
#include "platform/threads/Clock.h"

#include <algorithm>

using namespace Transmitter;

void CVatnorDownloadService::PrepareParameterList() {
    std::ranges::stable_sort(ParameterIds(), std::ranges::greater{}, [this](int32_t id) {
        return Offline().GetPrimitiveParameter(id).GetTransferOrder();
    });
}

void CVatnorDownloadService::DownloadParameters() {
    // The model and the revision decide what is written.
    ICommunication& communication = Environment().communication;
    communication.ReadParameter(modelcodeparameternumber, WhenHidden::Read);
    m_accessCodeRefused = WasAccessCodeRefused(communication);
    communication.ReadParameter(transmitter_revision, WhenHidden::Read);

    if (ParameterIds().empty())
        return ReportProgress(50);

    const CDownloadPlan plan(Offline());
    CheckConfiguration(plan);
    ApplyEdits(Offline());
    m_skipped.clear();
    ForEachParameter(ParameterIds().size(),
                     [&](int32_t id) { return DownloadParameter(static_cast<ParameterId>(id), plan); });
    if (!AbortRequested())
        ReportSkippedValues(plan);
}

void CVatnorDownloadService::CheckConfiguration(const CDownloadPlan& plan) const {
    if (const std::vector<ParameterId> unsupported = plan.FindUnsupportedCodes(); !unsupported.empty())
        Fail(ListParameters(u"DOWNLOAD_SERVICE_UNSUPPORTED_BY_REVISION", Offline(), unsupported));
    if (plan.LacksModelCode())
        Fail(GetLanguageSupport().GetText(u"DOWNLOAD_SERVICE_MODEL_UNKNOWN"));
}

CTransfer::Step CVatnorDownloadService::DownloadParameter(ParameterId id, const CDownloadPlan& plan) {
    if (plan.IsSkipped(id) || (id == M1_Display && IsVisible(id) && !AcceptsDisplaySetting(plan))) {
        if (IsVisible(id))
            m_skipped.push_back(id);
        return Step::Skipped;
    }
    const bool isUnit = id == primary_units || id == secondary_units;
    Environment().communication.WriteParameter(id, isUnit ? Dependents::Reread : Dependents::Leave);
    // Reading the dependents has replaced values that are still to be written, or that will be skipped.
    plan.RestoreOutputs();
    if (const uint32_t wait = Offline().GetPrimitiveParameter(id).GetWaitTime())
        Sleep(wait);
    return Step::Done;
}

/// The display setting has an access code of its own. A read tries it without failing the download.
bool CVatnorDownloadService::AcceptsDisplaySetting(const CDownloadPlan& plan) {
    if (m_accessCodeRefused)
        return false;
    Environment().communication.ReadParameter(M1_Display, WhenHidden::Read);
    plan.Restore(M1_Display);
    return !WasAccessCodeRefused(Environment().communication);
}

void CVatnorDownloadService::ReportSkippedValues(const CDownloadPlan& plan) {
    ICommunication& communication = Environment().communication;
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        const auto belongsToOutput = [output](ParameterId id) {
            return id == output->units || id == output->factor || id == output->offset;
        };
        if (std::ranges::none_of(m_skipped, belongsToOutput))
            continue;
        // Both outputs are read with command 133. Another command in between keeps a late reply for the PV
        // from being taken for the SV.
        if (output == &SecondaryOutput)
            communication.ReadParameter(output->transferFunction, WhenHidden::Read);
        // The reply carries the unit, the factor and the offset.
        communication.ReadParameter(output->factor, WhenHidden::Read);
        std::erase_if(m_skipped,
                      [&](ParameterId id) { return belongsToOutput(id) && plan.MatchesDevice(id); });
        plan.RestoreOutputs();
    }
    if (!m_skipped.empty())
        Environment().notification.SignalError(
            ListParameters(u"DOWNLOAD_SERVICE_VALUES_LEFT_OUT", Offline(), m_skipped));
}

bool CVatnorDownloadService::IsVisible(ParameterId id) const {
    const CDataSetLock lock(Offline());
    return Offline().GetPrimitiveParameter(id).IsVisible();
}

IVirtualMemory& CVatnorDownloadService::Offline() const {
    return Environment().parameters.GetDataSet(OfflineDataSet);
}
