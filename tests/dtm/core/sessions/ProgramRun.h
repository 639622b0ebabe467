// The frame program from its start to its end, used by one person.
#pragma once

#include "tests/dtm/core/sessions/Reference.h"
#include "tests/support/HostedDtm.h"

#include <optional>

class ProgramRun;

/// What the user does, and how long until the next step.
struct Step {
    /// False, and nothing has happened, when it is impossible now.
    using Deed = bool (ProgramRun::*)(const Step&);
    static constexpr DWORD UntilAllRests = 0;

    Deed deed;
    std::string text;
    Transmitter::ParameterId id{};
    std::u16string value = {};
    DWORD milliseconds = UntilAllRests;
};

/// Drives the DTM as its two controls do, and holds what comes of it against the reference. The transmitter
/// and the reference outlast the run.
class ProgramRun final : public HostedDtm {
public:
    struct Outlasting {
        Reference reference;
        Simulation::SimulatedTransmitter transmitter{};
        /// The DTM's stream in the frame's project.
        std::string stored;
        /// The first broken promise: the kind of it, what was seen, and the steps that led there.
        std::string failure, details, story;
    };

    ProgramRun(Outlasting& outlasting, std::u16string_view userLevel);
    ~ProgramRun() override;

    bool Do(const Step& step);

    // Offline

    bool OpenOffline(const Step&);
    bool EnterOffline(const Step&);
    bool ApplyOffline(const Step&);
    bool OkOffline(const Step&);
    bool CancelOffline(const Step&);

    // Online

    bool OpenOnline(const Step&);
    bool OpenOnlineWithoutLock(const Step&);
    bool EnterOnline(const Step&);
    bool ApplyOnline(const Step&);
    bool OkOnline(const Step&);
    bool CancelOnline(const Step&);
    /// To its end.
    bool RunWizard(const Step&);

    // The frame

    bool Save(const Step&);
    bool SetParameter(const Step&);
    bool Upload(const Step&);
    bool Download(const Step&);
    bool CancelTransfer(const Step&);
    bool Compare(const Step&);
    bool Connect(const Step&);
    /// As our frame does: it closes the online control first.
    bool Disconnect(const Step&);
    bool DisconnectUnderControl(const Step&);

    // The plant

    bool BreakLine(const Step&);
    bool SwitchWriteProtection(const Step&);
    bool ChangeByAnother(const Step&);

private:
    void TestBody() override {}

    void Rest();
    void Judge();
    void JudgeMessages();
    void Expect(const SettingValues& seen, const SettingValues& right, std::string_view kind);
    void Fail(std::string_view kind, std::string_view details = {});

    bool OpenOnlineControl();
    void CloseOnline();
    bool MayChangeOnline() const;
    void Quit();
    bool RequestTransfer(Transfer transfer);
    void OnTransferFinished(Transfer transfer, std::u16string_view invokeId, bool success) override;
    void FinishTransfer(bool success);
    void OnNotified(int32_t kind, const std::string& text);

    SettingValues Page(ViewMode view = OfflineView) const { return ShownBy(*Access().Get(), view); }
    SettingValues Device() { return HeldBy(state); }
    bool IsBusy() const { return m_startingUp || m_applying || m_transfer; }
    std::string LabelOf(Transmitter::ParameterId id) const;
    /// Whether the text names one of the parameters as the pages do.
    bool IsNamed(const std::set<Transmitter::ParameterId>& ids, std::string_view text) const;

    Outlasting& m_outlasting;
    Reference& m_reference = m_outlasting.reference;
    const bool m_isObserver;

    bool m_offlineOpen = false;
    bool m_mayEditOffline = false;
    bool m_onlineOpen = false;
    bool m_mayEditOnline = false;
    /// The online control shows its progress in place of the pages.
    bool m_startingUp = false;
    /// A reading for the opened control ended without success; the DTM may repeat it.
    bool m_readingFailed = false;
    bool m_applying = false;
    bool m_hasOnlineEntries = false;
    bool m_lineBroken = false;
    bool m_disconnecting = false;
    std::optional<std::pair<Transfer, std::u16string>> m_transfer;
    /// What the open offline pages show; they load it when the DTM tells them to.
    SettingValues m_openPages;
};
