// One person at the online control, on a line that fails now and then.
#pragma once

#include "tests/dtm/core/sessions/OnlineEntry.h"
#include "tests/support/HostedDtm.h"

/// Drives the DTM as the online control does, and holds against the simulated transmitter what the user has
/// entered and was told. The first broken promise ends the session.
class OnlineSession final : public HostedDtm {
public:
    using ParameterId = Transmitter::ParameterId;

    struct Step {
        /// False, and nothing has happened, when it is impossible now.
        bool (OnlineSession::*deed)(const Step&);
        ParameterId id{};
        std::u16string value = {};
        Simulation::Fault fault{};
        /// So many exchanges meet the fault, after so many that do not.
        int times = 0, after = 0;
        /// Does something to the transmitter.
        void (*intervention)(Simulation::TransmitterState&) = nullptr;
        std::string text = {};
    };
    /// The kind of a broken promise, what was seen, and the steps that led there.
    struct Outcome {
        std::string failure, details, story;
    };
    static Outcome Play(const std::vector<Step>& steps,
                        const Simulation::SimulatedTransmitter& with = Simulation::SimulatedTransmitter());

    // What the user does

    bool Enter(const Step& step);
    bool Apply(const Step&);
    bool Ok(const Step&);
    bool Cancel(const Step&);
    /// The wizards take the present pressure for a range value, or a number for the SV.
    bool Rerange(const Step& step);
    bool Upload(const Step&);
    bool Reconnect(const Step&);

    // What happens to the user

    bool Disturb(const Step& step);
    bool Intervene(const Step& step);

private:
    struct Entry : OnlineEntry {
        /// As the field shows it.
        std::string text;
        /// False once a later choice or an event has taken it out of its field.
        bool isPending = true;
        /// It has to be written, or else the user has to hear of it.
        bool isOwed = true;
    };
    using Entries = std::map<ParameterId, Entry>;
    struct Disturbance {
        Simulation::Fault fault;
        int after, times;
    };

    explicit OnlineSession(const Simulation::SimulatedTransmitter& transmitter);
    ~OnlineSession() override;
    void TestBody() override {}

    void Open();
    void Close();
    /// Lets everything end, and the cyclic reading go on for a while.
    void Rest();
    void ReadCyclically();
    void ForgetOutdated();
    void OnNotified(int32_t kind, const std::string& text);
    void OnExchange(uint8_t command, const Simulation::Telegram* reply);
    void OnViolation(std::u16string_view what) override { Fail("A rule of FDT was broken.", ToUtf8(what)); }

    void CheckRecovery();
    void Tell(const std::string& step) { m_outcome.story += "    " + step + "\n"; }
    void Note(ParameterId id);
    bool Write(const std::function<bool()>& request);
    void JudgeEntry(ParameterId id, const Entry& entry, const SettingValues& before);
    void JudgeTransmitter(const Entries& written);
    void JudgePages();
    void Fail(std::string_view kind, const std::string& details);

    SettingValues Page() const { return ShownBy(*Access().Get(), OnlineView); }
    bool IsAcceptable(ParameterId id) const;
    bool IsTold(std::string_view what) const;
    bool ShowsEntry(ParameterId id) const;
    bool IsEmpty(ParameterId id) const;
    bool IsOutdated(ParameterId id) const;
    std::string Label(ParameterId id) const;

    Outcome m_outcome;
    bool m_open = false;
    /// The whole transmitter has been read since the connect.
    bool m_isRead = false;
    /// The last attempt to do so has failed.
    bool m_readingFailed = false;

    /// What the user has entered and not applied.
    Entries m_entries;
    /// Entries that the transmitter has taken and the DTM has seen it confirm.
    std::set<ParameterId> m_confirmed;
    /// What the transmitter held after the last step.
    SettingValues m_held;
    /// Entered or written, so that the pages must show the truth about them.
    std::set<ParameterId> m_touched;
    /// Changed by somebody else since they were read.
    std::set<ParameterId> m_outdated;

    std::optional<Disturbance> m_coming;
    int m_faultsLeft = 0;
    /// Since the last apply began, or in the last two cycles.
    bool m_hadFault = false;
};
