#include "dtm/fdtbase/DTMStatus.h"

#include "dtm/base/Conversions.h"
#include "dtm/documents/IDTMBaseCallback.h"
#include "dtm/fdtbase/DTMInfo.h"
#include "dtm/fdtbase/IDTMBase.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/fdt/DtmWords.h"

namespace {

[[noreturn]] void Reject(std::u16string_view call, DTMState state,
                         const std::source_location& place = std::source_location::current()) {
    throw CBaseException(ErrorCode::RejectedByStateMachine,
                         std::u16string(call).append(u" [State:").append(StateToString(state)).append(u"]"),
                         place);
}

std::u16string AttributeText(bool value) { return CConversions::bool_to_string(value); }
std::u16string_view AttributeText(DataSetState state) { return DataSetStateToString(state); }
std::u16string_view AttributeText(DeviceAnswer answer) {
    return answer == DeviceAnswer::Expected ? DeviceAnswerText::Expected
           : answer == DeviceAnswer::None   ? DeviceAnswerText::None
                                            : DeviceAnswerText::OtherDevice;
}

} // namespace

CDTMStatus::CDTMStatus(IDTMBase& base, const IDTMBaseCallback& callback)
    : m_base(base)
    , m_callback(callback) {}

void CDTMStatus::SetFdtVersion(FdtVersion version) {
    if (version == GetFdtVersion())
        return;
    const CDTMLog log(m_callback);
    if (version == FdtVersion::Fdt_1_2_1) {
        m_adapter = &m_fdt_1_2_1;
    } else {
        if (version != FdtVersion::Fdt_1_2)
            log.Warning(u"Unknown Fdt Version, fall back to 1.2");
        m_adapter = &m_fdt_1_2;
    }
    log.Trace(std::u16string(u"Running in ").append(FdtVersionToString(GetFdtVersion())));
}

void CDTMStatus::SetState(DTMState state, std::u16string_view reason) {
    StoreState(state, reason);
    DeliverStateChanges();
}

void CDTMStatus::StoreState(DTMState state, std::u16string_view reason) {
    PassOnErrors([&] { m_stateMachine.StoreState(state, reason); });
}

void CDTMStatus::VerifyCondition(DTMCondition condition) const {
    if (!m_stateMachine.IsConditionAllowed(condition))
        Reject(ConditionToString(condition), GetCurrentState());
}

void CDTMStatus::VerifyCondition(FrameCall call) const {
    const CFdtVersionExtenderBase& adapter = *m_adapter;
    if (!adapter.IsOutgoingCallAllowed(call))
        Reject(adapter.GetConditionName(call), GetCurrentState());
}

template <class Value>
bool CDTMStatus::Change(std::atomic<Value>& member, Value value, std::u16string_view attribute,
                        Persisted persisted) {
    const CAutoLock lock(m_lock);
    if (member.exchange(value) == value)
        return false;
    if (persisted == Persisted::Yes)
        m_base.GetPersistenceManager().SetDirty();
    NotifyDTMInfo(m_base.GetUIManager(), attribute, AttributeText(value));
    return true;
}

void CDTMStatus::SetDataSetState(DataSetState state) {
    PassOnErrors([&] { Change(m_dataSetState, state, u"dataSetState", Persisted::Yes); });
}

void CDTMStatus::SetModifiedInDevice(bool modified) {
    PassOnErrors([&] { Change(m_modifiedInDevice, modified, u"modifiedInDevice", Persisted::Yes); });
}

void CDTMStatus::SetIsCommunicating(bool communicating) {
    PassOnErrors([&] { Change(m_communicating, communicating, u"isCommunicating", Persisted::No); });
}

std::u16string_view CDTMStatus::GetDeviceAnswerText() const { return AttributeText(m_deviceAnswer); }

void CDTMStatus::SetDeviceAnswer(DeviceAnswer answer) {
    PassOnErrors([&] { Change(m_deviceAnswer, answer, u"deviceAnswer", Persisted::No); });
}

void CDTMStatus::CanOpenPrivateDialog(bool enabled) {
    PassOnErrors([&] {
        if (Change(m_privateDialogEnabled, enabled, u"isPrivateDialogEnabled", Persisted::No))
            m_base.SignalFunctionChanged();
    });
}

std::u16string CDTMStatus::GetLogText() const { return m_callback.Callback_GetTag(); }

std::u16string CDTMStatus::GetVersionInfo() const { return m_callback.Callback_GetVersionInfo(); }

std::u16string CDTMStatus::Read(const std::u16string& member) const {
    const CAutoLock lock(m_lock);
    return member;
}

void CDTMStatus::Write(std::u16string& member, std::u16string_view text) {
    const CAutoLock lock(m_lock);
    member = text;
}
