// The DTM's requests to the frame, written down and answered as the test says: "dialog: …", "lock".
#pragma once

#include "dtm/documents/IContainerServices.h"
#include "tests/support/Recorder.h"

#include <map>
#include <set>

class RecordingContainerServices : public IContainerServices, public virtual Recorder {
public:
    using Text = std::u16string_view;

    /// The answer to the requests to open, close, lock and unlock.
    bool grantsRequests = true;
    std::u16string dialogAnswer;
    /// The other DTMs of the project, by system tag.
    std::map<std::u16string, ComPtr<IUnknown>, std::less<>> otherDtms;
    std::vector<std::u16string> linkedDtms;
    /// By any child.
    std::set<std::u16string, std::less<>> requiredProtocols;
    ComPtr<IFdtContainer> fdtContainer;

    bool OpenActiveXRequest(Text functionCall) override {
        return Tell("open: ", functionCall), grantsRequests;
    }
    std::optional<bool> CloseActiveXRequest(Text invokeId, Decoupled decoupled) override {
        return Tell(decoupled == Decoupled::Yes ? "close later " : "close ", invokeId), grantsRequests;
    }
    bool LockDataSet() override { return Tell("lock"), grantsRequests; }
    bool UnlockDataSet() override { return Tell("unlock"), grantsRequests; }
    ComPtr<IUnknown> GetDTMForSystemTag(Text systemTag) override {
        Tell("get DTM ", systemTag);
        const auto dtm = otherDtms.find(systemTag);
        return dtm == otherDtms.end() ? nullptr : dtm->second;
    }
    bool ReleaseDTMForSystemTag(Text systemTag) override { return Tell("release DTM ", systemTag), true; }
    bool IsProtocolRequired(Text, Text protocolId) override { return requiredProtocols.contains(protocolId); }
    std::vector<std::u16string> GetLinkedDTMs(Text, Text) override { return linkedDtms; }
    std::u16string UserDialog(Text message) override { return Tell("dialog: ", message), dialogAnswer; }
    ComPtr<IFdtContainer> GetFdtContainer() override { return fdtContainer; }
};
