// The edit model of the online control.
#pragma once

#include "ui/online/ConsistencyUploaderProxy.h"
#include "ui/online/EditCommitter.h"
#include "ui/online/OnlineMethodProxy.h"
#include "ui/online/ViewRefresher.h"
#include "ui/online/pages/trend/ITrendView.h"
#include "ui/pages/model/DeviceEditModel.h"

/// Where the online user interface meets the DTM. The model builds the control, passes the user's entries to
/// the online data set and turns the DTM's notifications into what the user sees. Its parts do the work that
/// has a state of its own: the checks of the device, the refresh of the views, applying and closing.
///
/// EditModel.cpp has the life of the control and the notifications, EditModelEvents.cpp what the user does.
class CEditModel final : public CDeviceEditModel {
public:
    CEditModel()
        : CDeviceEditModel(OnlineView) {}

    void SetUp() override;
    /// A download takes along what the pages of settings show at its request, so these are locked until it
    /// has ended.
    bool IsEditable() const override;
    bool CanClose() override;
    void Release() override;
    /// Throws nothing.
    void Update(int32_t kind, std::u16string_view text) override;

    bool OnUIEvent(CUIEventBase& event) override;
    bool OnAction(CActionEvent& event) override;
    bool OnViewActivated(CViewActivatedEvent& event) override;
    bool OnViewRequest(CViewRequestEvent& /*event*/) override { return true; }
    bool OnBitEnumSet(CBitEnumSetEvent& event) override;
    bool OnComboBoxSet(CComboBoxSetEvent& event) override;
    bool OnTextDataSet(CTextDataSetEvent& event) override;
    bool OnGenericSet(CGenericSetEvent& event) override;

    // For the parts

    bool IsOnline() const { return m_online; }
    bool IsDownloadRequested() const { return m_downloadRequested; }
    /// Whether the active view shows settings that the DTM will read anew at the next request.
    bool AreSettingsOutdated() const;
    bool IsMethodRunning() const { return m_methodProxy && m_methodProxy->IsMethodRunning(); }
    /// A wizard, a command, a write pass or the start-up keeps the user on the active view.
    bool IsNavigationLocked() const;
    bool MayStartWizards() const;

    /// Null when the view is not registered.
    template <class Interface>
    Interface* FindInterface(View::Id view) const {
        return dynamic_cast<Interface*>(Controller().FindView(view));
    }

    /// Only queues the request.
    void ReadParameter(uint32_t parameter) const;
    void DropWaitingReads() const;
    /// For the moment after the loop current was fixed or released.
    void RefreshDeviceStatus() const;
    void HandToActiveView(int32_t action) const;
    void ShowWarning(std::u16string_view key) const;

private:
    void RefreshFrameAreas();
    void ReleaseLoopCurrent() const;

    void HandleNotification(int32_t kind, std::u16string_view text);
    void OnDtmInfoChanged(std::u16string_view dtmInfo);
    void OnDeviceStateChanged(std::u16string_view state);
    void DropEntry();
    void OnConsistencyRunEnded();
    bool ShowsSettings() const;
    void SetDownloadRequested(bool requested);
    void SetSamplingState(SamplingState state) const;

    void ResetConfigurationChangedFlag();
    void LeaveView(int32_t view);
    void UpdateButtonsForView(int32_t view) const;

    CConsistencyUploaderProxy m_consistency{*this};
    CViewRefresher m_refresher{*this, m_consistency};
    CEditCommitter m_committer{*this, m_refresher};
    /// From SetUp on.
    std::optional<COnlineMethodProxy> m_methodProxy;

    bool m_online = false;
    /// Until the connection is closed. A line that is merely lost may be back before the user has typed the
    /// rest.
    bool m_takesEntries = false;
    /// The frame has taken its channel back since the device was last online.
    bool m_channelTaken = false;
    bool m_downloadRequested = false;
    /// The language has changed, and tree and buttons have yet to follow.
    bool m_frameAreasOutdated = false;
    int32_t m_previousView = NO_VIEW;
};
