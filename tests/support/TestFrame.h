// A frame with a simulated transmitter that inspects its DTM and remembers what it was told.
#pragma once

#include "frame/host/Frame.h"
#include "platform/com/Apartment.h"
#include "platform/com/Registry.h"
#include "platform/text/Utf.h"

#include <gtest/gtest.h>

/// A violation of FDT fails the test. The hooks run inside the DTM's call, as a frame's own code would.
struct RecordingListener : Host::FrameListener {
    std::vector<std::u16string> errors;
    std::vector<int32_t> progress;
    std::vector<bool> onlineStates;
    std::vector<std::u16string> auditEvents;
    std::vector<Host::UserMessage> messages;
    std::vector<std::u16string> closeRequests;
    /// Each stream that was saved.
    std::vector<std::string> streams;
    int functionChanges = 0;
    int transfersFinished = 0;

    std::function<UserAnswer(const Host::UserMessage&)> onAsk = [](const auto&) { return UserAnswer::Ok; };
    std::function<void(bool online)> onOnlineStateChanged = [](bool) {};
    std::function<void()> onTransferFinished = [] {};
    std::function<bool(std::u16string_view invokeId)> onCloseControl = [](auto) { return true; };

    void OnError(std::u16string_view message) override { errors.emplace_back(message); }
    void OnProgress(std::u16string_view, int32_t percent) override { progress.push_back(percent); }
    void OnFunctionsChanged() override { ++functionChanges; }
    void OnAuditEvent(std::u16string_view event) override { auditEvents.emplace_back(event); }
    void OnViolation(std::u16string_view what) override { ADD_FAILURE() << ToUtf8(what); }
    void OnOnlineStateChanged(bool online) override {
        onlineStates.push_back(online);
        onOnlineStateChanged(online);
    }
    void OnTransferFinished(Host::Transfer, std::u16string_view, bool) override {
        ++transfersFinished;
        onTransferFinished();
    }
    UserAnswer Ask(const Host::UserMessage& message) override {
        messages.push_back(message);
        return onAsk(message);
    }
    bool Store(std::string_view stream) override {
        streams.emplace_back(stream);
        return true;
    }
    bool CloseControl(std::u16string_view invokeId) override {
        closeRequests.emplace_back(invokeId);
        return onCloseControl(invokeId);
    }
};

/// Tests run at the top of the project.
inline Host::FrameSettings InspectingFrame(Host::FrameVersion version = Host::FrameVersion::Fdt_1_2_1) {
    return {.schemaFolder = u"platform\\fdt\\schemas", .version = version, .inspects = true};
}

/// Keeps the class store of the process in memory, away from the user's.
inline void UsePrivateClassStore() { [[maybe_unused]] static const bool once = (SetRegistryFile({}), true); }

struct TestFrame {
    explicit TestFrame(Host::FrameSettings settings = InspectingFrame(),
                       const Simulation::TransmitterSettings& device = {})
        : transmitter(device)
        , frame(std::move(settings), told, line) {
        UsePrivateClassStore();
    }

    ComScope com;
    Simulation::SimulatedTransmitter transmitter;
    Simulation::HartLine line{transmitter};
    RecordingListener told;
    Host::Frame frame;
};
