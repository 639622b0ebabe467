#include "dtm/DtmSpecific/VatnorDownloadService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "platform/text/Format.h"
#include "platform/threads/Clock.h"

#include <algorithm>

using namespace Transmitter;

void CVatnorDownloadService::PrepareParameterList() {
    std::ranges::stable_sort(ParameterIds(), std::ranges::greater{}, [this](int32_t id) {
        return Offline().GetPrimitiveParameter(id).GetTransferOrder();
    });
}

void CVatnorDownloadService::DownloadParameters() {
    // They tell which model and revision the values are written to.
    Environment().communication.ReadParameter(modelcodeparameternumber, WhenHidden::Read);
    Environment().communication.ReadParameter(transmitter_revision, WhenHidden::Read);

    if (ParameterIds().empty())
        return ReportProgress(50);

    const SavedValues saved = SaveValues();
    ForEachParameter(ParameterIds().size(),
                     [&](int32_t id) { DownloadParameter(static_cast<ParameterId>(id), saved); });
}

CVatnorDownloadService::SavedValues CVatnorDownloadService::SaveValues() const {
    const CDataSetLock lock(Offline());
    SavedValues saved;
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput})
        for (const ParameterId id : {output->factor, output->offset})
            saved[id] = Offline().GetPrimitiveParameter(id).GetValueWrapper().GetDouble();
    return saved;
}

void CVatnorDownloadService::DownloadParameter(ParameterId id, const SavedValues& saved) {
    if (!PrepareParameter(id, saved))
        return;
    Environment().communication.WriteParameter(
        id, id == primary_units || id == secondary_units ? Dependents::Reread : Dependents::Leave);
    if (const uint32_t wait = Offline().GetPrimitiveParameter(id).GetWaitTime())
        Sleep(wait);
}

bool CVatnorDownloadService::PrepareParameter(ParameterId id, const SavedValues& saved) {
    const CDataSetLock lock(Offline());
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput}) {
        // After a unit was written, the device's own factors and offsets were read: the user's return before
        // it is their turn.
        if (id == (IsFlow(*output) ? output->factor : output->offset))
            PutBack(id, saved.at(id));
        if (IsLeftOut(id, *output))
            return false;
    }
    return true;
}

void CVatnorDownloadService::PutBack(ParameterId id, double value) {
    // One that is out of range by now stays as the device has it.
    std::u16string ignored;
    GetNumber(Offline(), id).SetFromEngineeringValue(FormatText(u"%.9g", {value}), ignored);
}

bool CVatnorDownloadService::IsLeftOut(ParameterId id, const OutputRow& output) const {
    // The models for differential pressure are made to measure a flow.
    const bool isFlowModel =
        Offline().GetPrimitiveParameter(modelcode).GetEngineeringValue().starts_with(u"RTQ");
    if (id == output.units)
        return IsFlow(output) && !isFlowModel;
    if (id == output.factor)
        return IsFlow(output) != isFlowModel;
    return id == output.offset && (IsFlow(PrimaryOutput) || IsFlow(SecondaryOutput));
}

bool CVatnorDownloadService::IsFlow(const OutputRow& output) const {
    return GetCode(Offline(), output.transferFunction) != Linear;
}

IVirtualMemory& CVatnorDownloadService::Offline() const {
    return Environment().parameters.GetDataSet(OfflineDataSet);
}
