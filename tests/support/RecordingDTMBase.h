// A DTM base that writes down what it is told: "ui 100 7" for user interfaces, "error: text", and the like.
#pragma once

#include "dtm/DeviceModel/common/BaseLibraryInterfaces.h"
#include "dtm/base/Conversions.h"
#include "dtm/communication/IChannelAdministration.h"
#include "dtm/documents/IFunctionManager.h"
#include "dtm/documents/IUIManager.h"
#include "dtm/fdtbase/IDTMBase.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/text/Utf.h"
#include "tests/support/ChannelDouble.h"
#include "tests/support/DtmStatusDouble.h"
#include "tests/support/RecordingContainerServices.h"
#include "tests/support/RecordingNotification.h"

#include <functional>
#include <string>
#include <vector>

// Stands in for the whole DTM base: one object implements the base and the interfaces that the
// base hands out, so the code under test reaches the same double by whichever way it asks. Calls
// that are written down go through the one virtually inherited Recorder, which keeps signals,
// container requests and notifications in their common order. Documents of channels are collected
// apart from that list.
class RecordingDTMBase final : public IDTMBase,
                               public IUIManager,
                               public IFunctionManager,
                               public IPersistenceManager,
                               public RecordingNotification,
                               public RecordingContainerServices,
                               public DtmStatusDouble,
                               public IChannelAdministration {
public:
    // Runs after the constructors of the bases, so these values replace those that the inherited
    // doubles begin with.
    RecordingDTMBase() {
        state = DTMState::Online;
        logText.clear();
    }

    // The result refers to this object, which therefore has to outlive whatever is built from it.
    // Only the HART access comes from the caller.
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

    // Filled by the channels that CreateChannel makes, as they pass their documents on.
    std::vector<std::u16string> channelDocuments;
    /// Runs with each notification of the user interfaces.
    std::function<void()> whenNotified = [] {};

    IUIManager& GetUIManager() override { return *this; }
    IFunctionManager& GetFunctionManager() override { return *this; }
    IPersistenceManager& GetPersistenceManager() override { return *this; }
    IContainerServices& GetContainerServices() override { return *this; }
    IDTMStatus& GetDTMStatus() override { return *this; }
    IChannelAdministration& GetChannelAdministration() override { return *this; }

    // It has no functions.
    void CheckFunctionAvailable(int32_t, FunctionUse) const override {}
    std::u16string CreateFunctionCall(int32_t, FunctionCheck, OperationPhase, ApplicationId) const override {
        return {};
    }
    std::u16string FindActiveXProgId(std::u16string_view) const override { return {}; }

    // The entry is written before the hook runs, so the hook already finds it in the list. The
    // recorder's lock is free again by then, and the hook may call TakeTold.
    void NotifyAll(int32_t kind, std::u16string_view text) override {
        Tell("ui " + std::to_string(kind) + " ", text);
        whenNotified();
    }
    // The key of the control is dropped, so the entry looks like one for all; RecordingUIManager
    // is the double that tells receivers apart.
    void NotifyControl(std::u16string_view, int32_t kind, std::u16string_view text) override {
        NotifyAll(kind, text);
    }

    void SetDirty() override { Tell("dirty"); }
    void SaveRequestIfDirty() override { Tell("save"); }

    // The setup is ignored. The callback holds a plain pointer to this double, so the channel must
    // not pass on a document after the double is gone.
    ComPtr<IChannelConfiguration> CreateChannel(const ChannelSetup&) override {
        return MakeObject<ChannelDouble>(
            [this](auto&, auto document) { channelDocuments.emplace_back(document); });
    }
    ComPtr<IFdtChannelCollection> GetChannelDictionary() override { return {}; }
    // Writes down the id but does not keep the channel, and GetChannelDictionary answers with a
    // null pointer.
    void AddChannel(std::u16string_view id, const ComPtr<IChannelConfiguration>&) override {
        Tell("channel ", id);
    }
};
