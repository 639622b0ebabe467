// A DTM base that writes down what it is told: "ui 100 7" for user interfaces, "error: text", and the like.
#pragma once

#include "dtm/DeviceModel/common/BaseLibraryInterfaces.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/communication/IChannelAdministration.h"
#include "dtm/documents/IContainerServices.h"
#include "dtm/documents/IFunctionManager.h"
#include "dtm/documents/IUIManager.h"
#include "dtm/fdtbase/IDTMBase.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/com/Object.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

class RecordingDTMBase final : public IDTMBase,
                               public IUIManager,
                               public IFunctionManager,
                               public IPersistenceManager,
                               public IContainerServices,
                               public IDTMStatus,
                               public IChannelAdministration {
public:
    /// What was told since the last call.
    std::vector<std::string> TakeTold() { return std::exchange(told, {}); }
    /// Of these, the entries that begin so.
    std::vector<std::string> TakeTold(std::string_view beginning) {
        std::vector<std::string> entries = TakeTold();
        std::erase_if(entries, [&](const std::string& entry) { return !entry.starts_with(beginning); });
        return entries;
    }

    CBaseLibraryInterfaces Interfaces(IHartAccessSynchron* hartAccess) {
        return {.dtmBase = *this,
                .uiManager = *this,
                .installDirectory = u".\\",
                .deviceType = nullptr,
                .containerServices = *this,
                .functionManager = *this,
                .dtmStatus = *this,
                .persistenceManager = *this,
                .hartAccess = hartAccess};
    }

    std::vector<std::string> told;
    std::vector<std::u16string> channelDocuments;
    /// Runs with each notification of the user interfaces.
    std::function<void()> whenNotified = [] {};
    /// The frame's answer to a user dialog.
    std::u16string dialogAnswer;
    bool auditAccepted = true;
    DTMState state = DTMState::Online;

    IUIManager& GetUIManager() override { return *this; }
    IFunctionManager& GetFunctionManager() override { return *this; }
    IPersistenceManager& GetPersistenceManager() override { return *this; }
    IContainerServices& GetContainerServices() override { return *this; }
    IDTMStatus& GetDTMStatus() override { return *this; }
    IChannelAdministration& GetChannelAdministration() override { return *this; }

    void SignalError(std::u16string_view message) override { Tell("error: ", message); }
    void SignalProgress(std::u16string_view, int32_t percent, ProgressDisplay display) override {
        told.push_back("progress " + std::to_string(percent) +
                       (display == ProgressDisplay::Show ? "" : " end"));
    }
    bool SignalAuditTrailTransaction(bool start) override {
        told.emplace_back(start ? "audit begins" : "audit ends");
        return auditAccepted;
    }
    void SignalAuditTrailEvent(std::u16string_view xml) override { Tell("audit: ", xml); }

    void NotifyAll(int32_t kind, std::u16string_view text) override {
        Tell("ui " + std::to_string(kind) + " ", text);
        whenNotified();
    }
    void NotifyControl(std::u16string_view, int32_t kind, std::u16string_view text) override {
        NotifyAll(kind, text);
    }

    std::u16string UserDialog(std::u16string_view message) override {
        Tell("dialog: ", message);
        return dialogAnswer;
    }

    void SetDirty() override { told.emplace_back("dirty"); }
    void SaveRequestIfDirty() override { told.emplace_back("save"); }

    DTMState GetCurrentState() const override { return state; }
    std::u16string GetLogText() const override { return {}; }
    void SetDataSetState(DataSetState dataSetState) override {
        told.push_back("data set state " + std::to_string(static_cast<int>(dataSetState)));
    }
    void SetModifiedInDevice(bool modified) override {
        told.emplace_back(modified ? "modified in device" : "not modified in device");
    }

    ComPtr<IChannelConfiguration> CreateChannel(int32_t) override { return MakeObject<Channel>(*this); }
    void AddChannel(std::u16string_view id, const ComPtr<IChannelConfiguration>&) override {
        Tell("channel ", id);
    }

private:
    struct Channel final : ComObject<IChannelConfiguration> {
        explicit Channel(RecordingDTMBase& owner)
            : base(owner) {}
        HRESULT SetChannelId(BSTR) override { return S_OK; }
        HRESULT AddSupportedProtocol(BSTR, BSTR) override { return S_OK; }
        HRESULT SetParameterXML(BSTR document) override {
            return base.channelDocuments.emplace_back(TextOf(document)), S_OK;
        }
        RecordingDTMBase& base;
    };

    void Tell(std::string kind, std::u16string_view text) { told.push_back(std::move(kind) + ToUtf8(text)); }
};
