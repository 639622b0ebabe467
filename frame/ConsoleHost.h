// The frame application as the DTM sees it, with a console for its windows.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "dtm/communication/IChannelAdministration.h"
#include "dtm/documents/IContainerServices.h"
#include "dtm/documents/IFunctionManager.h"
#include "dtm/documents/IUIManager.h"
#include "dtm/fdtbase/IDTMBase.h"
#include "dtm/fdtbase/IPersistenceManager.h"

#include <optional>
#include <ostream>

/// Shows progress, errors and messages. It has no user interfaces to notify, no channels and no audit trail,
/// and leaves questions unanswered. One thread.
class ConsoleHost final : public IDTMBase,
                          public IUIManager,
                          public IFunctionManager,
                          public IPersistenceManager,
                          public IContainerServices,
                          public IDTMStatus,
                          public IChannelAdministration {
public:
    explicit ConsoleHost(std::ostream& console)
        : m_console(console) {}

    void WriteLine(std::u16string_view text = {});

    IUIManager& GetUIManager() override { return *this; }
    IFunctionManager& GetFunctionManager() override { return *this; }
    IPersistenceManager& GetPersistenceManager() override { return *this; }
    IContainerServices& GetContainerServices() override { return *this; }
    IDTMStatus& GetDTMStatus() override { return *this; }
    IChannelAdministration& GetChannelAdministration() override { return *this; }

    void SignalError(std::u16string_view message) override;
    void SignalProgress(std::u16string_view title, int32_t percent, ProgressDisplay display) override;
    bool SignalAuditTrailTransaction(bool) override { return false; }
    void SignalAuditTrailEvent(std::u16string_view) override {}
    void SignalParameterChanged() override {}
    bool SignalSaveRequest() override { return false; }
    void SignalFunctionChanged() override {}
    void SignalFunctionFinished(std::u16string_view, bool) override {}
    void SingalApplicationClosed(std::u16string_view) override {}
    void SignalPreparedToRelease() override {}
    void SignalScanResponse(std::u16string_view, std::u16string_view) override {}
    void SignalOnlineStateChanged(bool) override {}
    void SignalPreparedToReleaseCommunication() override {}
    void SignalUploadFinished(std::u16string_view, bool) override {}
    void SignalDownloadFinished(std::u16string_view, bool) override {}
    void SignalPrint(int32_t, CheckPrintable) override {}
    void SignalExplorerEventA(std::u16string_view, std::u16string_view) override {}
    void SignalExplorerEventB(std::u16string_view, std::u16string_view) override {}
    void SignalExplorerEventC(std::u16string_view, std::u16string_view) override {}

    std::u16string UserDialog(std::u16string_view message) override;
    bool OpenActiveXRequest(std::u16string_view) override { return false; }
    bool CloseActiveXRequest(std::u16string_view, Decoupled) override { return false; }
    bool LockDataSet() override { return true; }
    bool UnlockDataSet() override { return true; }
    ComPtr<IUnknown> GetDTMForSystemTag(std::u16string_view) override { return {}; }
    bool ReleaseDTMForSystemTag(std::u16string_view) override { return false; }
    bool IsProtocolRequired(std::u16string_view, std::u16string_view) override { return false; }
    std::vector<std::u16string> GetLinkedDTMs(std::u16string_view, std::u16string_view) override {
        return {};
    }
    ComPtr<IFdtContainer> GetFdtContainer() override { return {}; }

    // It has no functions.
    void CheckFunctionAvailable(int32_t, FunctionUse) const override {}
    std::u16string CreateFunctionCall(int32_t, FunctionCheck, OperationPhase, ApplicationId) const override {
        return {};
    }
    std::u16string FindActiveXProgId(std::u16string_view) const override { return {}; }

    void NotifyAll(int32_t, std::u16string_view) override {}
    void NotifyControl(std::u16string_view, int32_t, std::u16string_view) override {}

    // Whoever works with the DTM saves after each step; it needs no reminder.
    void SetDirty() override {}
    void SaveRequestIfDirty() override {}

    DTMState GetCurrentState() const override { return DTMState::Online; }
    std::u16string GetLogText() const override { return {}; }
    void SetDataSetState(DataSetState) override {}
    void SetModifiedInDevice(bool) override {}
    void SetState(DTMState, std::u16string_view) override {}
    void StoreState(DTMState, std::u16string_view) override {}
    void DeliverStateChanges() override {}
    void VerifyCondition(DTMCondition) const override {}
    void VerifyCondition(FrameCall) const override {}
    DataSetState GetDataSetState() const override { return DataSetState::Default; }
    bool IsModifiedInDevice() const override { return false; }
    void SetIsCommunicating(bool) override {}
    bool IsBusy() const override { return false; }
    void SetBusy(bool) override {}
    bool IsPrivateDialogEnabled() const override { return false; }
    void CanOpenPrivateDialog(bool) override {}
    std::u16string GetSystemTag() const override { return {}; }
    std::u16string GetSystemGuiLabel() const override { return {}; }
    void SetSystemGuiLabel(std::u16string_view) override {}
    std::u16string GetVersionInfo() const override { return {}; }
    FdtVersion GetFdtVersion() const override { return FdtVersion::Fdt_1_2_1; }
    std::u16string GetLanguage() const override { return u"1033"; }

    ComPtr<IFdtChannelCollection> GetChannelDictionary() override { return {}; }
    ComPtr<IChannelConfiguration> CreateChannel(const ChannelSetup&) override { return {}; }
    void AddChannel(std::u16string_view, const ComPtr<IChannelConfiguration>&) override {}

private:
    void EndProgress();

    std::ostream& m_console;
    /// Percent drawn so far, while the display is open.
    std::optional<int32_t> m_progress;
};
