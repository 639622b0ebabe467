#include "dtm/core/device/WritePass.h"

#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/exchange/CommunicationService.h"
#include "dtm/DeviceModel/parameters/IndexParameter.h"
#include "dtm/DeviceModel/transfers/IOnlineConsistencyService.h"
#include "dtm/DtmSpecific/tables/Outputs.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/core/CoreContext.h"
#include "dtm/core/data/AppliedValues.h"
#include "dtm/core/data/ChangeRecorder.h"
#include "platform/threads/Clock.h"

#include <algorithm>

using namespace Transmitter;

namespace {
/// The communication service has reported a failure when it throws.
template <class Exchange>
bool Succeeds(Exchange&& exchange) {
    return !KeepError(std::forward<Exchange>(exchange)).IsSet();
}
} // namespace

bool CWritePass::Run() {
    return LogErrors(false, [this] {
        m_context.NotifyAll(WritePassStarted);
        const bool success = LogErrors(false, [this] { return WriteEdits(); });
        if (!success)
            m_context.Consistency().Invalidate();
        return success;
    });
}

bool CWritePass::WriteEdits() {
    IVirtualMemory& online = m_context.Online();
    CChangeRecorder::Texts oldTexts;
    std::vector<int32_t> hidden, edited;
    {
        const CDataSetLock lock(online);
        {
            const CAppliedValues before(online);
            oldTexts = m_changes.GetOldTexts();
            hidden = online.GetReadableParameterIds();
            std::erase_if(hidden, [&before](int32_t id) { return before[id].IsVisible(); });
        }
        edited = TakeEdits();
    }

    std::vector<int32_t> written;
    for (const int32_t id : edited) {
        const CPrimitiveParameter& parameter = online.GetPrimitiveParameter(id);
        // The parameters after it would go to another element than the one they were edited for.
        if (dynamic_cast<const CIndexParameter*>(&parameter))
            break;
        if (!Succeeds([&] { Write(id); }))
            continue;
        written.push_back(id);
        if (const uint32_t wait = parameter.GetWaitTime())
            Sleep(wait);
    }

    const bool upToDate = ReadConsequences(written, hidden);
    DiscardUpdaterEdits(online);
    m_changes.WriteChangeRows(written, oldTexts);
    return upToDate && written.size() == edited.size();
}

std::vector<int32_t> CWritePass::TakeEdits() const {
    IVirtualMemory& online = m_context.Online();
    std::vector<int32_t> ids = online.GetEditedParameterIds();
    for (const int32_t id : ids)
        DiscardIfHidden(id);
    ApplyEdits(online);
    std::erase_if(ids, [this](int32_t id) { return !IsForDevice(id); });
    // Stable, so that a factor goes before its offset.
    std::ranges::stable_sort(ids, std::ranges::greater{}, [&online](int32_t id) {
        return online.GetPrimitiveParameter(id).GetTransferOrder();
    });
    return ids;
}

/// An edit that a later one has hidden is not written, so it must not count as the device's value.
void CWritePass::DiscardIfHidden(int32_t id) const {
    IVirtualMemory& online = m_context.Online();
    const CPrimitiveParameter& parameter = online.GetPrimitiveParameter(id);
    if (!parameter.IsVisible() && HasWriteCommand(id))
        online.GetBuffer(IVirtualMemory::Buffer::Edit)
            .WriteBytes(parameter.GetValueWrapper().GetOffset(),
                        {parameter.GetRawData(), parameter.GetRawSize()});
}

bool CWritePass::HasWriteCommand(int32_t id) const {
    return m_context.Communication().GetCommandSelector().HasCommand(id, CommandAccess::Write);
}

bool CWritePass::IsForDevice(int32_t id) const {
    const CPrimitiveParameter& parameter = m_context.Online().GetPrimitiveParameter(id);
    // No command reads the polling address, which is why it does not count as uploadable.
    if (id != polling_address &&
        (!parameter.IsUploadable() || parameter.IsRefreshing() || id == analog_value_Override))
        return false;
    // Updaters edit values that the device derives by itself, and wizards keep their choices in parameters.
    return parameter.IsVisible() && parameter.IsWritable() &&
           (dynamic_cast<const CIndexParameter*>(&parameter) || HasWriteCommand(id));
}

void CWritePass::Write(int32_t id) const {
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput})
        if (id == output->offset)
            RefreshFactor(output->factor, id);
    if (id == M1_Display)
        WriteInFactoryMode(id);
    else
        m_context.Communication().WriteParameter(id, Dependents::Leave);
}

/// One command writes factor and offset, so the factor must be the device's present one. Its reply brings the
/// old offset along.
void CWritePass::RefreshFactor(int32_t factorId, int32_t offsetId) const {
    IVirtualMemory& online = m_context.Online();
    std::vector<uint8_t> offset;
    {
        const CDataSetLock lock(online);
        const CPrimitiveParameter& parameter = online.GetPrimitiveParameter(offsetId);
        offset.assign(parameter.GetRawData(), parameter.GetRawData() + parameter.GetRawSize());
    }
    m_context.Communication().ReadParameter(factorId, WhenHidden::Read);
    const CDataSetLock lock(online);
    online.SetRawValue(offsetId, offset.data());
}

/// Only a reset brings the transmitter back from its factory mode.
void CWritePass::WriteInFactoryMode(int32_t id) const {
    ICommunication& communication = m_context.Communication();
    communication.WriteParameter(FactoryOffline, Dependents::Leave);
    CBaseException error = KeepError([&] { communication.WriteParameter(id, Dependents::Leave); });
    communication.WriteParameter(MasterReset, Dependents::Leave);
    if (error.IsSet())
        error.Throw();
}

bool CWritePass::ReadConsequences(const std::vector<int32_t>& written,
                                  const std::vector<int32_t>& hidden) const {
    // A read that is only queued must not count as done: a download may follow before it.
    m_context.Optimizer().Clear();
    bool success = true;
    for (const int32_t id : written)
        success &= Succeeds([&] { m_context.Communication().ReadDependentParameters(id); });
    // What the edits have brought into sight was not read while it was hidden.
    for (const int32_t id : hidden)
        if (std::ranges::find(written, id) == written.end())
            success &= Succeeds([&] { m_context.Communication().ReadParameter(id, WhenHidden::Skip); });
    return success;
}
