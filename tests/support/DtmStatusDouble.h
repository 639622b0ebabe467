// The status of a DTM that a test sets by hand. It writes down changes: "state Online", "data set state 1".
#pragma once

#include "dtm/base/BaseException.h"
#include "dtm/base/IDTMStatus.h"
#include "tests/support/Recorder.h"

#include <atomic>
#include <string>

/// Accepts every move, and checks calls against the real tables.
class DtmStatusDouble : public IDTMStatus, public virtual Recorder {
public:
    // Atomic, so that a test can change these four while other threads read them.
    std::atomic<DTMState> state = DTMState::Running;
    std::atomic<DataSetState> dataSetState = DataSetState::Default;
    std::atomic<bool> modifiedInDevice = false;
    std::atomic<bool> busy = false;
    bool privateDialogEnabled = false;
    // With this default the check of frame calls lets everything pass; a test of those rules has
    // to set another version.
    FdtVersion fdtVersion = FdtVersion::Fdt_1_2;
    std::u16string logText = u"PT-1";
    std::u16string systemTag = u"system-1";
    std::u16string systemGuiLabel;

    DTMState GetCurrentState() const override { return state; }
    void SetState(DTMState next, std::u16string_view reason) override {
        // The exchange stores the new state and returns the old one in a single step, so setting
        // the same state again records nothing, and two threads that set it at once record it
        // once. With a reason the entry reads "state Online: " followed by the reason.
        if (state.exchange(next) != next)
            Tell("state " + ToUtf8(StateToString(next)) + (reason.empty() ? "" : ": "), reason);
    }
    // Takes effect and is recorded at once, which leaves DeliverStateChanges nothing to do.
    void StoreState(DTMState next, std::u16string_view reason) override { SetState(next, reason); }
    void DeliverStateChanges() override {}
    // Throws if the table does not allow the condition in the state that the test has set.
    void VerifyCondition(DTMCondition condition) const override { Require(IsAllowedIn(state, condition)); }
    void VerifyCondition(FrameCall call) const override {
        // Under Fdt_1_2 a call passes in every state; for other versions the table decides.
        Require(fdtVersion == FdtVersion::Fdt_1_2 || IsAllowedIn(state, call));
    }

    DataSetState GetDataSetState() const override { return dataSetState; }
    // Unlike SetState, this records every call, even if the value stays the same.
    void SetDataSetState(DataSetState next) override {
        dataSetState = next;
        Tell("data set state " + std::to_string(static_cast<int>(next)));
    }
    bool IsModifiedInDevice() const override { return modifiedInDevice; }
    void SetModifiedInDevice(bool modified) override {
        modifiedInDevice = modified;
        Tell(modified ? "modified in device" : "not modified in device");
    }
    // Only written down; no getter here reports it.
    void SetIsCommunicating(bool now) override { Tell(now ? "communicating" : "not communicating"); }
    bool IsBusy() const override { return busy; }
    // Kept for IsBusy but not recorded, so it adds no entry to what a test compares.
    void SetBusy(bool now) override { busy = now; }
    bool IsPrivateDialogEnabled() const override { return privateDialogEnabled; }
    void CanOpenPrivateDialog(bool enabled) override { privateDialogEnabled = enabled; }

    std::u16string GetLogText() const override { return logText; }
    std::u16string GetSystemTag() const override { return systemTag; }
    std::u16string GetSystemGuiLabel() const override { return systemGuiLabel; }
    void SetSystemGuiLabel(std::u16string_view label) override { systemGuiLabel = label; }
    std::u16string GetVersionInfo() const override { return {}; }
    FdtVersion GetFdtVersion() const override { return fdtVersion; }
    std::u16string GetLanguage() const override { return u"1033"; }

private:
    // Turns a refusal by the tables into the exception that callers of both VerifyCondition
    // overloads have to expect.
    static void Require(bool allowed) {
        if (!allowed)
            throw CBaseException(ErrorCode::RejectedByStateMachine);
    }
};
