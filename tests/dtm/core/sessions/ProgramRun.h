// The frame program from its start to its end, used by one person.
#pragma once

#include "tests/dtm/core/sessions/OnlineEntry.h"
#include "tests/dtm/core/sessions/Reference.h"
#include "tests/support/HostedDtm.h"

#include <deque>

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

/// Drives the DTM as its two controls do, whatever is going on at the line, and holds what comes of each
/// click against what stood on the screen then. The transmitter and the reference outlast the run.
class ProgramRun final : public HostedDtm {
public:
    struct Outlasting {
        Reference reference;
        Simulation::SimulatedTransmitter transmitter{};
        Host::LineSpeed speed = Host::LineSpeed::Bits1200;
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
    /// By the frame, which the control cannot refuse during a transfer.
    bool CloseOffline(const Step&);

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
    bool Rename(const Step&);
    bool Upload(const Step&);
    bool Download(const Step&);
    bool CancelTransfer(const Step&);
    bool Compare(const Step&);
    bool Connect(const Step&);
    /// As our frame does: it closes the online control first.
    bool Disconnect(const Step&);
    bool DisconnectUnderControl(const Step&);

    // The plant

    bool LoseReplies(const Step&);
    bool BeBusy(const Step&);
    bool SwitchWriteProtection(const Step&);
    bool ChangeByAnother(const Step&);

private:
    struct RequestedTransfer {
        Transfer direction;
        std::u16string invokeId;
        /// What the user had been told by then is not about this transfer.
        size_t errorsBefore;
        /// It has yet to wait for the end of a write pass.
        bool isBehindApply;
        bool cancelled = false;
    };
    using Transfers = std::deque<RequestedTransfer>;
    /// That the user has not applied yet, or else has to be written or named.
    struct Entry : OnlineEntry {
        /// The field shows it as an entry, and no updater has made it.
        bool isChosen = false;
        bool isWritten = false;
        /// By an Apply or OK, not by a download.
        bool isApplied = false;
        /// What the user had been told before the click does not name it.
        size_t errorsBefore = 0;
        /// The user has asked for an upload, which may replace it.
        bool isGivenUp = false;
    };
    using Entries = std::map<Transmitter::ParameterId, Entry>;

    void TestBody() override {}

    void ReadCyclically();
    void Rest();
    void Judge();
    void JudgeExchange();
    void JudgeMessages();
    void Expect(const SettingValues& seen, const SettingValues& right, std::string_view kind);
    void Fail(std::string_view kind, std::string_view details = {});

    void DecideOffline(Action action, void (Reference::*decision)());
    bool OpenOnlineControl();
    void CloseOnline();
    bool MayChangeOnline() const;
    /// The click is on an Apply, an OK or a download.
    void TakeOnlineEntries(const SettingValues& page);
    void LookAtOnlineEntries();
    void Quit();
    bool RequestTransfer(Transfer transfer);
    void OnTransferFinished(Transfer transfer, std::u16string_view invokeId, bool success) override;
    void FinishTransfer(Transfers::iterator transfer, bool success);
    bool MayHaveBegun(Transfers::const_iterator transfer) const {
        return transfer == m_transfers.begin() && !transfer->isBehindApply;
    }
    void OnNotified(int32_t kind, const std::string& text);

    SettingValues Page(ViewMode view = OfflineView) const { return ShownBy(*Access().Get(), view); }
    /// Empty while the control is closed.
    SettingValues OnlinePage() const { return m_onlineOpen ? Page(OnlineView) : SettingValues(); }
    SettingValues Device() { return HeldBy(state); }
    bool IsTransferring() const { return !m_transfers.empty(); }
    bool IsDownloading() const {
        return std::ranges::count(m_transfers, Transfer::Download, &RequestedTransfer::direction) > 0;
    }
    std::string LabelOf(Transmitter::ParameterId id) const;
    /// Whether the text names one of the parameters as the pages do.
    bool IsNamed(const std::set<Transmitter::ParameterId>& ids, std::string_view text) const;

    Outlasting& m_outlasting;
    Reference& m_reference = m_outlasting.reference;
    const bool m_isObserver;
    /// A control that stays, so that the end of an apply is heard after its own has closed.
    const ComPtr<RecordingControl> m_listener = MakeObject<RecordingControl>();

    bool m_offlineOpen = false;
    bool m_mayEditOffline = false;
    /// The offline control has entries, so that Apply is enabled and OK applies.
    bool m_hasOfflineEntries = false;
    bool m_onlineOpen = false;
    bool m_mayEditOnline = false;
    /// The online control shows its progress in place of the pages.
    bool m_startingUp = false;
    /// The DTM is identifying or reading the device.
    bool m_isReading = false;
    /// A reading for the opened control ended without success; the DTM may repeat it.
    bool m_readingFailed = false;
    /// The online control has no working field or Apply until the end of the write pass.
    bool m_applying = false;
    /// Each Apply or OK whose write pass has not ended, also that of a closed control.
    int m_applies = 0;
    bool m_lineBroken = false;
    bool m_disconnecting = false;
    /// In the order in which they were requested.
    Transfers m_transfers;
    /// What the online pages show as entries, and what the user has clicked on since all rested.
    Entries m_onlineEntries;
    std::vector<std::pair<Transmitter::ParameterId, Entry>> m_taken;
    /// What the transmitter held after the last exchange.
    SettingValues m_held;
    /// What the open offline pages show; they load it when the DTM tells them to.
    SettingValues m_openPages;
};
