// What the frame shows and asks on behalf of its DTM.
#pragma once

#include "platform/fdt/UserMessage.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Host {

/// A message or a question of the DTM.
struct UserMessage {
    MessageType type;
    Buttons buttons;
    Button defaultButton;
    std::u16string title;
    std::u16string text;
};

enum class Transfer { Upload, Download };

/// The console, the window or a test. Everything is called on the frame's thread, and may call the DTM.
class FrameListener {
public:
    virtual ~FrameListener() = default;

    virtual void OnError(std::u16string_view /*message*/) {}
    virtual void OnProgress(std::u16string_view /*title*/, int32_t /*percent*/) {}
    virtual void OnProgressEnded() {}
    virtual void OnOnlineStateChanged(bool /*online*/) {}
    virtual void OnFunctionsChanged() {}
    virtual void OnParametersChanged() {}
    virtual void OnTransferFinished(Transfer, std::u16string_view /*invokeId*/, bool /*success*/) {}
    virtual void OnFunctionFinished(std::u16string_view /*invokeId*/, bool /*success*/) {}
    virtual void OnPrint(std::u16string_view /*functionCall*/) {}
    /// One document of the audit trail.
    virtual void OnAuditEvent(std::u16string_view /*event*/) {}

    /// Returns when the user has answered.
    virtual UserAnswer Ask(const UserMessage&) { return UserAnswer::None; }
    /// The DTM's stream, to be kept for the next session; false when it could not be kept.
    virtual bool Store(std::string_view /*stream*/) { return true; }

    /// Both are false when the request is refused.
    virtual bool OpenControl(std::u16string_view /*functionCall*/) { return false; }
    virtual bool CloseControl(std::u16string_view /*invokeId*/) { return false; }
    /// The DTM has closed a user interface by itself.
    virtual void OnControlClosed(std::u16string_view /*invokeId*/) {}

    /// The DTM broke a rule of FDT. Only a frame that inspects its DTM notices.
    virtual void OnViolation(std::u16string_view /*what*/) {}
};

} // namespace Host
