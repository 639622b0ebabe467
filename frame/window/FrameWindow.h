// The frame's window: a host application for one transmitter.
#pragma once

#include "frame/host/ConfigurationFile.h"
#include "frame/simulation/Plant.h"
#include "frame/window/CommandBar.h"
#include "frame/window/ControlTabs.h"

class ConnectionPanel;
class MessageList;

/// Belongs to the thread of the CApplication. File and plant outlive it.
///
/// A call of the DTM may pump messages or open a dialog, so anything can arrive inside it. The window
/// therefore runs one command at a time (Perform): meanwhile its buttons are off and it does not close.
/// Transfers run in the background, and hold back only the commands that need the line.
class FrameWindow final : public QWidget, private Host::FrameListener {
public:
    /// Registers the modules and starts the DTM from the file. Throws when no DTM starts.
    FrameWindow(Host::FrameSettings settings, Host::ConfigurationFile& file, Simulation::Plant& plant);
    /// Closes the controls and releases the DTM; only closing the window saves.
    ~FrameWindow() override;

    /// Opens the offline control and connects. Without a configuration yet it uploads the transmitter's.
    void Start();
    /// Ends the session without a question: unapplied entries are discarded, and what fails is told on the
    /// error stream. Answers the program's exit status.
    int QuitUnasked();

    ControlTabs& Controls() const { return *m_controls; }
    const Host::Frame& GetFrame() const { return m_frame; }

    /// The user has closed the window, and the DTM is released.
    std::function<void()> onClosed;
    /// Hears of the rules of FDT that the DTM breaks, if the settings ask for inspection.
    std::function<void(std::u16string_view what)> onViolation;

private:
    void Arrange(Simulation::Plant& plant);
    void closeEvent(QCloseEvent* event) override;
    bool focusNextPrevChild(bool next) override;

    /// Does nothing inside another command. What the command throws goes into the list of messages.
    void Perform(const std::function<void()>& command);
    void ShowState();
    void ShowConnection();
    void Execute(Command command);

    /// False, and disconnected, when the DTM does not recognise the device.
    bool Connect();
    bool Disconnect();
    void StartTransfer(Host::Transfer transfer);
    void CancelTransfer();
    bool IsTransferring() const;
    /// "equal", "notEqual", or empty when the transmitter cannot be read.
    std::u16string CompareWithDevice();
    void Compare();
    void ShowDeviceStatus();
    bool OpenFunction(int32_t functionId);
    bool MayReplaceConfiguration();
    /// Offline or online.
    bool HasUnappliedEntries() const;
    bool MayUpload();
    bool MayDownload();
    bool CloseForUser(const ControlTabs::Entry& control);
    /// Without asking: their entries are discarded.
    void CloseAllControls();
    void TellOfFixedCurrent();
    /// False when the user, a control or the DTM wants to stay.
    bool Quit();

    void Tell(std::u16string_view text);
    /// A question whose safe answer is No.
    bool Confirm(std::u16string_view question);

    void OnError(std::u16string_view message) override;
    void OnProgress(std::u16string_view title, int32_t percent) override;
    void OnProgressEnded() override;
    void OnOnlineStateChanged(bool) override { ShowState(); }
    void OnFunctionsChanged() override { ShowState(); }
    void OnTransferFinished(Host::Transfer transfer, std::u16string_view invokeId, bool success) override;
    UserAnswer Ask(const Host::UserMessage& message) override;
    bool Store(std::string_view stream) override;
    bool OpenControl(std::u16string_view functionCall) override;
    bool CloseControl(std::u16string_view invokeId) override;
    void OnControlClosed(std::u16string_view invokeId) override;
    void OnViolation(std::u16string_view what) override;

    struct RequestedTransfer {
        Host::Transfer direction;
        std::u16string invokeId;
    };

    Host::ConfigurationFile& m_file;
    // The window owns these as their parent widget.
    CommandBar* const m_commands;
    ControlTabs* const m_controls;
    ConnectionPanel* const m_connection;
    MessageList* const m_messages;

    bool m_performing = false;
    /// What the DTM hears to its questions once nobody is asked any more.
    std::optional<UserAnswer> m_answerUnasked;
    size_t m_dialogsShown = 0;
    std::u16string m_latestError;
    /// The latest, unless it was cancelled.
    std::optional<RequestedTransfer> m_transfer;
    /// Last, since it calls the listener until it is gone.
    Host::Frame m_frame;
};
