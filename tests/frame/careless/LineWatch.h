// Listens on the line: what the transmitter has carried out, and whether the loop is left fixed.
#pragma once

#include "frame/simulation/Plant.h"
#include "platform/threads/Clock.h"
#include "tests/frame/careless/Journal.h"

#include <map>

/// How often each thing of interest has happened, by its name.
using Tally = std::map<std::string, int>;

/// A fixed loop current is the business of the online control. Once that is closed the loop must be released,
/// unless the line was disturbed at its closing or has been since; and then the user must have been warned.
class LineWatch {
public:
    LineWatch(Simulation::Plant& plant, Journal& journal, Tally& tally);
    LineWatch(const LineWatch&) = delete;
    LineWatch& operator=(const LineWatch&) = delete;
    ~LineWatch() { m_plant.Line().observer = {}; }

    /// Tells a wizard's write from that of an Apply or a download.
    std::function<bool()> isWizardRunning;

    void Inject(Simulation::Fault fault, int times);
    void Repair();
    /// The user has been shown that the loop current may be fixed, or that a command has failed.
    void NoteWarning() { m_warned = true; }

    struct Situation {
        bool onlineControlIsOpen;
        bool connectionIsLost;
        bool channelIsStalled;
        /// The DTM cannot send anything more.
        bool isDisconnected;
    };
    /// Before and after each step, and whenever the line has been changed inside one.
    void Observe(const Situation& situation);
    /// Between steps.
    void Judge(const Situation& situation);

private:
    void OnExchange(uint8_t command, std::span<const uint8_t> request, const Simulation::Telegram* reply);

    Simulation::Plant& m_plant;
    Journal& m_journal;
    Tally& m_tally;
    int m_faultsLeft = 0;
    bool m_controlWasOpen = false;
    bool m_excused = false;
    bool m_warned = false;
    Clock::time_point m_lastActivity = Now();
};
