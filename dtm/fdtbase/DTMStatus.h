// The status values of a DTM, and the gate that every call between frame and DTM passes.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "dtm/base/versions/FdtVersionExtender_1_2.h"
#include "dtm/base/versions/FdtVersionExtender_1_2_1.h"
#include "dtm/fdtbase/DTMLog.h"
#include "dtm/fdtbase/DTMStateMachine.h"

#include <atomic>

class IDTMBase;

/// Owns the state machine and the adapters for the frame's FDT version. Safe on any thread.
class CDTMStatus final : public IDTMStatus {
public:
    /// Both outlive the status. The base is first used when a value changes.
    CDTMStatus(IDTMBase& base, const IDTMBaseCallback& callback);

    CDTMStateMachine& GetStateMachine() { return m_stateMachine; }
    /// An unknown version counts as FDT 1.2.
    void SetFdtVersion(FdtVersion version);
    const CXMLTagFilterBase& GetTagFilter() const { return m_adapter.load()->GetTagFilter(); }
    void SetSystemTag(std::u16string_view systemTag) { Write(m_systemTag, systemTag); }
    void SetLanguage(std::u16string_view language) { Write(m_language, language); }

    DTMState GetCurrentState() const override { return m_stateMachine.GetState(); }
    void SetState(DTMState state, std::u16string_view reason = {}) override;
    void StoreState(DTMState state, std::u16string_view reason) override;
    void DeliverStateChanges() override { m_stateMachine.GetTracker().Notify(); }
    void VerifyCondition(DTMCondition condition) const override;
    void VerifyCondition(FrameCall call) const override;

    DataSetState GetDataSetState() const override { return m_dataSetState; }
    void SetDataSetState(DataSetState state) override;
    bool IsModifiedInDevice() const override { return m_modifiedInDevice; }
    void SetModifiedInDevice(bool modified) override;
    void SetIsCommunicating(bool communicating) override;
    DeviceAnswer GetDeviceAnswer() const override { return m_deviceAnswer; }
    /// In the words of the `DTMInfo` element.
    std::u16string_view GetDeviceAnswerText() const;
    void SetDeviceAnswer(DeviceAnswer answer) override;
    bool IsBusy() const override { return m_busy; }
    void SetBusy(bool busy) override { m_busy = busy; }
    bool IsPrivateDialogEnabled() const override { return m_privateDialogEnabled; }
    void CanOpenPrivateDialog(bool enabled) override;

    std::u16string GetLogText() const override;
    std::u16string GetSystemTag() const override { return Read(m_systemTag); }
    std::u16string GetSystemGuiLabel() const override { return Read(m_systemGuiLabel); }
    void SetSystemGuiLabel(std::u16string_view label) override { Write(m_systemGuiLabel, label); }
    std::u16string GetVersionInfo() const override;
    FdtVersion GetFdtVersion() const override { return m_adapter.load()->GetFdtVersion(); }
    std::u16string GetLanguage() const override { return Read(m_language); }

private:
    enum class Persisted : bool { No, Yes };

    /// Stores the value and, when it is new, tells the user interfaces; false when it is the old one.
    template <class Value>
    bool Change(std::atomic<Value>& member, Value value, std::u16string_view attribute, Persisted persisted);
    std::u16string Read(const std::u16string& member) const;
    void Write(std::u16string& member, std::u16string_view text);

    IDTMBase& m_base;
    const IDTMBaseCallback& m_callback;
    CDTMStateMachine m_stateMachine;
    const CFdtVersionExtender_1_2 m_fdt_1_2{*this};
    const CFdtVersionExtender_1_2_1 m_fdt_1_2_1{*this};
    std::atomic<const CFdtVersionExtenderBase*> m_adapter = &m_fdt_1_2;

    std::atomic<DataSetState> m_dataSetState = DataSetState::Default;
    std::atomic<bool> m_modifiedInDevice = false;
    std::atomic<bool> m_communicating = false;
    std::atomic<DeviceAnswer> m_deviceAnswer = DeviceAnswer::Expected;
    std::atomic<bool> m_privateDialogEnabled = false;
    std::atomic<bool> m_busy = false;

    /// Guards what follows, and keeps notifications in the order of the changes.
    mutable CriticalSection m_lock;
    std::u16string m_systemTag;
    std::u16string m_systemGuiLabel;
    std::u16string m_language;
};
