#include "tests/frame/careless/LineWatch.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Simulation;

namespace {

/// Longer than any pause between the exchanges of one piece of work.
constexpr std::chrono::seconds Silence{10};
constexpr uint8_t FixedCurrentMode = 40;

/// Empty for a command that is none of the wizards' or the loop test's.
std::string NameOf(uint8_t command, std::span<const uint8_t> request) {
    switch (command) {
    case 35:
        return "PV reranged";
    case FixedCurrentMode:
        return std::ranges::count(request, 0) == std::ssize(request) ? "loop released" : "loop fixed";
    case 43:
        return "zero trimmed";
    case 45:
        return "4 mA trimmed";
    case 46:
        return "20 mA trimmed";
    case 128:
        return "SV reranged";
    case 131:
        return "upper point trimmed";
    case 132:
        return "lower point trimmed";
    default:
        return {};
    }
}

} // namespace

LineWatch::LineWatch(Plant& plant, Journal& journal, Tally& tally)
    : m_plant(plant)
    , m_journal(journal)
    , m_tally(tally) {
    plant.Line().observer = std::bind_front(&LineWatch::OnExchange, this);
}

void LineWatch::Inject(Fault fault, int times) {
    m_plant.Line().Inject(fault, times);
    m_faultsLeft = times;
    m_excused = true;
}

void LineWatch::Repair() {
    m_plant.Line().Repair();
    m_faultsLeft = 0;
}

void LineWatch::OnExchange(uint8_t command, std::span<const uint8_t> request, const Telegram* reply) {
    m_lastActivity = Now();
    if (reply && reply->firstStatus != 0 && m_faultsLeft == 0 && m_plant.GetCondition() == Condition::Healthy)
        m_journal.Note("  line: command " + std::to_string(command) + " answers " +
                       std::to_string(reply->firstStatus));
    m_faultsLeft = std::max(m_faultsLeft - 1, 0);
    ++m_tally["exchanges"];
    const std::string name = NameOf(command, request);
    if (name.empty() || (command != FixedCurrentMode && !isWizardRunning()))
        return;
    const bool done = reply && reply->command == command && reply->firstStatus == 0;
    ++m_tally[done ? name : name + " (failed)"];
    m_journal.Note("  line: " + name +
                   (reply ? ", code " + std::to_string(reply->firstStatus) : ", no reply"));
}

void LineWatch::Observe(const Situation& situation) {
    // In multidrop mode the transmitter refuses the release.
    if (m_faultsLeft > 0 || m_plant.GetCondition() != Condition::Healthy || situation.connectionIsLost ||
        situation.channelIsStalled || m_plant.Transmitter().State().IsMultidrop())
        m_excused = true;
}

void LineWatch::Judge(const Situation& situation) {
    const bool controlWasOpen = std::exchange(m_controlWasOpen, situation.onlineControlIsOpen);
    if (controlWasOpen || situation.channelIsStalled)
        m_lastActivity = Now();
    Observe(situation);

    TransmitterState& device = m_plant.Transmitter().State();
    const bool isLeftFixed = device.loop.FixedAt() && !device.IsMultidrop();
    if (situation.onlineControlIsOpen) {
        // A new control knows nothing of what the last one has left. Without an excuse its release must come.
        if (!controlWasOpen && isLeftFixed && m_excused)
            device.loop.Release();
        m_excused = false;
        m_warned = m_warned && isLeftFixed;
        return Observe(situation);
    }
    if (!isLeftFixed || (!situation.isDisconnected && Now() - m_lastActivity < Silence))
        return;
    EXPECT_TRUE(m_excused) << "The loop stays fixed on a good line";
    EXPECT_TRUE(m_warned) << "The loop stays fixed, and the user is not told";
    m_journal.Note("  the loop stays fixed: a technician restarts the transmitter");
    ++m_tally["loop left fixed by a bad line"];
    device.loop.Release();
}
