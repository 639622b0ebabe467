// The edit model of the offline control.
#pragma once

#include "ui/framework/MethodProxy.h"
#include "ui/pages/model/DeviceEditModel.h"

/// Holds an edit session on the DTM's offline data set. Each entry goes to the session at once; Apply and OK
/// commit it, Cancel and the release of the control discard it.
class CEditModel final : public CDeviceEditModel {
public:
    CEditModel()
        : CDeviceEditModel(OfflineView) {}

    void SetUp() override;
    /// Not during a transfer: the DTM would refuse the entry.
    bool IsEditable() const override { return !m_transferRunning && CDeviceEditModel::IsEditable(); }
    bool CanClose() override;
    void Release() override;

    void Update(int32_t kind, std::u16string_view text) override;
    bool OnUIEvent(CUIEventBase& event) override;
    void SetUserLevel(std::u16string_view userLevel) override;
    void ViewStateChanged(int32_t /*viewId*/) override { UpdateOkAndApply(); }

    bool OnAction(CActionEvent& event) override;
    bool OnViewActivated(CViewActivatedEvent& event) override;
    bool OnViewRequest(CViewRequestEvent& /*event*/) override { return true; }
    bool OnBitEnumSet(CBitEnumSetEvent& event) override;
    bool OnComboBoxSet(CComboBoxSetEvent& event) override;
    bool OnTextDataSet(CTextDataSetEvent& event) override;
    bool OnGenericSet(CGenericSetEvent& event) override;

private:
    void BuildFrame();
    void ShowChangedConfiguration();
    void OnDtmInfoChanged(std::u16string_view dtmInfo);
    void RebuildAfterLanguageChange();
    void RefreshActiveView() const;
    void OnTransferEnded();
    void OnWritePassEnded() const;

    void UpdateButtonsForView(int32_t view) const;
    void UpdateOkAndApply() const;
    void TellWhyNothingCanBeApplied(const CFieldControl& invalid) const;
    void EnableButton(ActionId action, bool enable) const;
    void EnableCommands(bool enable);

    void Write(CControlEvent& event, std::u16string_view value);
    void OnOk();
    void OnApply();
    void OnCancel();
    /// False, and the user has been told, when the DTM does not accept the request. The edits stay then.
    bool ApplyChanges();
    bool HasUnappliedChanges() const { return m_dirty || IsNoteModified(); }

    void ShowMessage(std::u16string_view key) const;
    bool UserAgreesToDiscard() const;

    CMethodProxy m_methodProxy;
    /// The session holds edits.
    bool m_dirty = false;
    /// No field and no button works until the transfer has ended.
    bool m_transferRunning = false;
};
