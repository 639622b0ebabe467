// The configuration is what the user decided: short sessions of ordinary work with both controls.
//
// SESSIONS=<first seed>,<seeds> in the environment gives a longer run, or repeats a session.
#include "tests/dtm/core/sessions/ProgramRun.h"
#include "tests/frame/careless/Dice.h"

using namespace Transmitter;

namespace {

using Session = std::vector<Step>;
using Outlasting = ProgramRun::Outlasting;

struct Entry {
    ParameterId id;
    const char* field;
    std::vector<const char16_t*> values;
};

const Entry Entries[] = {
    {primary_upper_range_value, "URV", {u"500", u"300", u"5"}},
    {primary_lower_range_value, "LRV", {u"10", u"0"}},
    {primary_units, "PV unit", {u"7", u"12", u"6", u"8", u"17", u"57"}},
    {primary_output_transfer_function, "PV mode", {u"0", u"240", u"242"}},
    {primary_eoff_value, "PV offset", {u"3", u"0"}},
    {primary_efac_value, "PV flow", {u"80", u"120"}},
    {varPVUserSqrtValue, "PV cutoff", {u"4", u"8"}},
    {secondary_units, "SV unit", {u"7", u"8", u"17"}},
    {secondary_output_transfer_function, "SV mode", {u"0", u"240", u"242"}},
    {varSVUserSqrtValue, "SV cutoff", {u"4", u"8"}},
    {primary_damping_value, "damping", {u"2", u"4", u"7"}},
    {tag, "tag", {u"TIC-7", u"FIC-9"}},
    {descriptor, "descriptor", {u"BOILER", u"PUMP"}},
    {message, "message", {u"SEE NOTE"}},
    {date, "date", {u"2025-02-03"}},
    {analog_alarm_code, "alarm", {u"1", u"0"}},
    {M1_Display, "display", {u"128", u"0"}},
};

const std::vector<Entry> AnyEntry(std::begin(Entries), std::end(Entries));

struct Action {
    const char* text;
    /// Null for the end of the program and its next start; the value is the level of the next user.
    Step::Deed deed;
    std::vector<Entry> entries = {};
};
using Run = ProgramRun;
const Action OpenOffline{"open the offline parameters", &Run::OpenOffline};
const Action EnterOffline{"offline: enter", &Run::EnterOffline, AnyEntry};
const Action ApplyOffline{"offline: Apply", &Run::ApplyOffline};
const Action OpenOnline{"open the online parameters", &Run::OpenOnline};
const Action OpenOnlineWithoutLock{"open the online parameters while another program has the lock",
                                   &Run::OpenOnlineWithoutLock};
const Action EnterOnline{"online: enter", &Run::EnterOnline, AnyEntry};
const Action EnterOther{"online: enter",
                        &Run::EnterOnline,
                        {{final_assembly_number, "final assembly number", {u"7"}},
                         {polling_address, "polling address", {u"3", u"0"}}}};
const Action ApplyOnline{"online: Apply", &Run::ApplyOnline};
const Action OkOnline{"online: OK", &Run::OkOnline};
const Action CancelOnline{"online: Cancel", &Run::CancelOnline};
const Action RunWizard{"online: the wizard sets",
                       &Run::RunWizard,
                       {{primary_upper_range_value, "URV", {u"250", u"450"}},
                        {primary_lower_range_value, "LRV", {u"20"}},
                        {secondary_eoff_value, "SV offset", {u"2"}},
                        {secondary_efac_value, "SV flow", {u"90"}}}};
const Action Save{"save", &Run::Save};
const Action SetParameter{
    "the frame sets",
    &Run::SetParameter,
    {{primary_damping_value, "damping", {u"9"}}, {primary_upper_range_value, "URV", {u"350"}}}};
const Action Upload{"upload", &Run::Upload};
const Action Download{"download", &Run::Download};
const Action Compare{"compare", &Run::Compare};
const Action Disconnect{"close the online parameters and disconnect", &Run::Disconnect};
const Action DisconnectUnderControl{"disconnect under the open online parameters",
                                    &Run::DisconnectUnderControl};
const Action Connect{"connect", &Run::Connect};
const Action BreakLine{"the line breaks until all rests", &Run::BreakLine};
const Action ChangeByAnother{"another master sets",
                             &Run::ChangeByAnother,
                             {{primary_damping_value, "damping", {u"20"}},
                              {primary_upper_range_value, "URV in mbar", {u"600"}},
                              {secondary_units, "SV unit", {u"12"}}}};

/// What follows in a habit often comes at once. An action that is impossible at its time is left out.
struct Habit {
    int weight;
    std::vector<Action> actions;
};
const Habit Habits[] = {
    {12, {OpenOffline, EnterOffline}},
    {12, {OpenOffline, EnterOffline, ApplyOffline}},
    {2, {OpenOffline, EnterOffline, {"offline: OK", &Run::OkOffline}}},
    {4, {{"offline: Cancel", &Run::CancelOffline}}},
    {5, {OpenOnline}},
    {2, {CancelOnline, OpenOnlineWithoutLock}},
    {4, {OpenOnline, EnterOnline}},
    {10, {OpenOnline, EnterOnline, ApplyOnline}},
    {8, {OpenOnline, EnterOnline, EnterOnline, OkOnline}},
    {3, {OpenOnline, EnterOnline, ApplyOnline, BreakLine}},
    {2, {OpenOnline, EnterOther, ApplyOnline}},
    {5, {OpenOnline, RunWizard}},
    {5, {CancelOnline}},
    {8, {Save}},
    {4, {SetParameter}},
    {3, {OpenOffline, EnterOffline, SetParameter}},
    {3, {Upload}},
    {8, {Download}},
    {3, {Download, EnterOffline}},
    {2, {Upload, EnterOffline}},
    {2, {Download, {"cancel the transfer", &Run::CancelTransfer}}},
    {1, {Download, BreakLine}},
    {4, {Compare}},
    {2, {Disconnect, Connect}},
    {2, {DisconnectUnderControl, Connect}},
    {1, {{"switch the write protection", &Run::SwitchWriteProtection}}},
    {3, {ChangeByAnother}},
    {4, {{"quit and start again as", nullptr, {{{}, "", {u"planningEngineer"}}}}}},
    {1, {{"quit and start again as", nullptr, {{{}, "", {u"observer"}}}}, OpenOnline}},
};

Session MakeSession(uint32_t seed) {
    Dice dice(seed);
    // A few settings only, so that the steps meet. Most of what can go wrong is in the outputs.
    std::vector<Entry> settings = {Entries[dice.Below(7)], Entries[dice.Below(10)], dice.Pick(Entries)};
    int weights = 0;
    for (const Habit& habit : Habits)
        weights += habit.weight;

    Session session;
    for (int habits = 0; habits < 14; ++habits) {
        const Habit* habit = Habits;
        for (int ticket = dice.Below(weights); ticket >= habit->weight; ++habit)
            ticket -= habit->weight;
        for (const Action& action : habit->actions) {
            Step step{action.deed, action.text};
            if (!action.entries.empty()) {
                const Entry entry =
                    dice.Pick(action.entries.size() == AnyEntry.size() ? settings : action.entries);
                step.id = entry.id;
                step.value = dice.Pick(entry.values);
                step.text += std::string(" ") + entry.field + " " + ToUtf8(step.value);
            }
            if (dice.Chance(25))
                step.milliseconds = dice.OneOf<DWORD>({1, 2000, 6000, 15000});
            session.push_back(step);
        }
    }
    return session;
}

Outlasting Play(const Session& session, Outlasting world) {
    std::optional<ProgramRun> program(std::in_place, world, u"planningEngineer");
    for (const Step& step : session) {
        if (!world.failure.empty())
            break;
        if (!step.deed) {
            program.reset();
            if (world.failure.empty())
                program.emplace(world, step.value);
        } else if (!program->Do(step)) {
            continue;
        }
        world.story += "    " + step.text;
        if (step.milliseconds != Step::UntilAllRests)
            world.story += ", and " + std::to_string(step.milliseconds) + " ms later";
        world.story += "\n";
    }
    program.reset();
    return world;
}

/// The shortest session that still fails in the same way.
Outlasting Shorten(Session session, const Outlasting& start, Outlasting failed) {
    for (size_t length = session.size(); length > 0; length /= 2)
        for (size_t first = 0; first < session.size();) {
            Session shorter = session;
            const auto from = shorter.begin() + static_cast<std::ptrdiff_t>(first);
            shorter.erase(from, from + static_cast<std::ptrdiff_t>(std::min(length, session.size() - first)));
            Outlasting end = Play(shorter, start);
            if (end.failure == failed.failure) {
                session = std::move(shorter);
                failed = std::move(end);
            } else {
                first += length;
            }
        }
    return failed;
}

/// Sessions that never came to these have proved little.
constexpr const char* Depths[] = {
    "replaced by an opening",
    "changed online",
    "kept against an online change",
    "downloaded",
    "compared equal",
    "refused during a transfer",
    "saved",
    "compared unequal",
};

TEST(TheConfiguration, IsWhatTheUserDecided) {
    uint32_t seed = 1, seeds = 25;
    const char* const wish = std::getenv("SESSIONS");
    ASSERT_TRUE(!wish || std::sscanf(wish, "%u,%u", &seed, &seeds) == 2) << wish;

    Outlasting uploaded = Play({{&ProgramRun::Upload, "upload"}}, {});
    ASSERT_EQ(uploaded.failure, "") << uploaded.details;
    uploaded.story.clear();
    uploaded.reference.tally.clear();
    std::map<std::string, int> tally;
    int failures = 0;
    constexpr int enough = 5;
    for (const uint32_t last = seed + seeds - 1; seed <= last && (wish || failures < enough); ++seed) {
        const Session session = MakeSession(seed);
        const Outlasting start = seed % 8 == 0 ? Outlasting() : uploaded;
        Outlasting end = Play(session, start);
        for (const auto& [what, count] : end.reference.tally)
            tally[what] += count;
        if (end.failure.empty())
            continue;
        ++failures;
        end = Shorten(session, start, std::move(end));
        ADD_FAILURE() << end.failure << "\n" << end.details << "\nSeed " << seed << ":\n" << end.story;
    }
    for (const auto& [what, count] : tally)
        std::printf("%8d %s\n", count, what.c_str());
    if (wish || failures > 0)
        return;
    for (const char* const depth : Depths)
        EXPECT_GT(tally[depth], 0) << depth;
}

} // namespace
