// A click counts for what the user saw: short sessions of ordinary work with both controls, by a user who
// acts whatever the program is doing.
//
// SESSIONS=<first seed>,<seeds> in the environment gives a longer run, or repeats a session.
#include "tests/dtm/core/sessions/ProgramRun.h"
#include "tests/frame/careless/Dice.h"
#include "tests/support/PlantTransmitters.h"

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
const Action OkOffline{"offline: OK", &Run::OkOffline};
const Action CancelOffline{"offline: Cancel", &Run::CancelOffline};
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
const Action Rename{"the frame names the instance", &Run::Rename, {{{}, "", {u"PUMP 7"}}}};
const Action Upload{"upload", &Run::Upload};
const Action Download{"download", &Run::Download};
const Action CancelTransfer{"cancel the transfer", &Run::CancelTransfer};
const Action Compare{"compare", &Run::Compare};
const Action Disconnect{"close the online parameters and disconnect", &Run::Disconnect};
const Action DisconnectUnderControl{"disconnect under the open online parameters",
                                    &Run::DisconnectUnderControl};
const Action Connect{"connect", &Run::Connect};
const Action LoseReplies{
    "the line loses replies:", &Run::LoseReplies, {{{}, "", {u"1", u"3", u"9", u"1000"}}}};
const Action BeBusy{"the transmitter is busy for requests:", &Run::BeBusy, {{{}, "", {u"2", u"20"}}}};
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
    {2, {OpenOffline, EnterOffline, OkOffline}},
    {4, {CancelOffline}},
    {1, {{"the frame closes the offline parameters", &Run::CloseOffline}}},
    {5, {OpenOnline}},
    {2, {CancelOnline, OpenOnlineWithoutLock}},
    {4, {OpenOnline, EnterOnline}},
    {10, {OpenOnline, EnterOnline, ApplyOnline}},
    {8, {OpenOnline, EnterOnline, EnterOnline, OkOnline}},
    {8, {OpenOnline, OpenOffline, EnterOffline, EnterOnline, ApplyOnline}},
    {3, {OpenOnline, EnterOnline, ApplyOnline, LoseReplies}},
    {2, {LoseReplies}},
    {2, {BeBusy}},
    {2, {OpenOnline, EnterOther, ApplyOnline}},
    {5, {OpenOnline, RunWizard}},
    {5, {CancelOnline}},
    {8, {Save}},
    {4, {SetParameter}},
    {3, {OpenOffline, EnterOffline, SetParameter}},
    {2, {Rename}},
    {3, {Upload}},
    {8, {Download}},
    {3, {Download, EnterOffline}},
    {2, {Upload, EnterOffline}},
    {2, {Download, CancelTransfer}},
    {2, {EnterOnline, Download, EnterOnline, CancelOnline}},
    {1, {Upload, EnterOnline, ApplyOnline}},
    {1, {Download, CancelTransfer, Download}},
    {1, {Download, LoseReplies}},
    {4, {Compare}},
    {6, {OpenOffline, EnterOffline, ApplyOffline, Compare}},
    {2, {Disconnect, Connect}},
    {2, {DisconnectUnderControl, Connect}},
    {3, {DisconnectUnderControl, Connect, EnterOnline, CancelOnline, Download}},
    {1, {{"switch the write protection", &Run::SwitchWriteProtection}}},
    {3, {ChangeByAnother}},
    {4, {{"quit and start again as", nullptr, {{{}, "", {u"planningEngineer"}}}}}},
    {1, {{"quit and start again as", nullptr, {{{}, "", {u"observer"}}}}, OpenOnline}},
};

/// So long the online control reads the device before it shows its pages.
constexpr DWORD TimeToOpen = 15000;

Session MakeSession(uint32_t seed) {
    Dice dice(seed);
    // A few settings only, so that the steps meet. Most of what can go wrong is in the outputs.
    std::vector<Entry> settings = {Entries[dice.Below(7)], Entries[dice.Below(10)], dice.Pick(Entries)};
    int weights = 0;
    for (const Habit& habit : Habits)
        weights += habit.weight;

    Session session;
    for (int habits = 0; habits < 18; ++habits) {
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
            const bool opensOnline = action.deed == &Run::OpenOnline;
            if (opensOnline && dice.Chance(50))
                step.milliseconds = TimeToOpen;
            else if (dice.Chance(80))
                step.milliseconds = dice.OneOf<DWORD>({1, 5, 50, 300, 1000, 2000, 6000, 15000});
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
    if (world.failure.empty())
        program.emplace(world, u"planningEngineer"); // finds what was saved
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

Outlasting With(const PlantTransmitter& transmitter) {
    Outlasting world;
    world.transmitter = transmitter.device;
    return world;
}

Outlasting UploadedFrom(const PlantTransmitter& transmitter) {
    Outlasting uploaded = Play({{&ProgramRun::Upload, "upload"}}, With(transmitter));
    EXPECT_EQ(uploaded.failure, "") << transmitter.description << "\n" << uploaded.details;
    uploaded.story.clear();
    uploaded.reference.tally.clear();
    return uploaded;
}

TEST(TheConfiguration, IsWhatTheUserDecided) {
    uint32_t seed = 1, seeds = 20;
    const char* const wish = std::getenv("SESSIONS");
    ASSERT_TRUE(!wish || std::sscanf(wish, "%u,%u", &seed, &seeds) == 2) << wish;

    const std::vector<PlantTransmitter> plant = MakePlantTransmitters();
    std::map<std::string, int> tally;
    int failures = 0;
    constexpr int enough = 5;
    for (const uint32_t last = seed + seeds - 1; seed <= last && (wish || failures < enough); ++seed) {
        const Session session = MakeSession(seed);
        const PlantTransmitter& transmitter = plant[seed % plant.size()];
        Outlasting start = seed % 8 == 0 ? With(transmitter) : UploadedFrom(transmitter);
        start.speed = seed % 2 == 0 ? Host::LineSpeed::Instant : Host::LineSpeed::Bits1200;
        Outlasting end = Play(session, start);
        for (const auto& [what, count] : end.reference.tally)
            tally[what] += count;
        if (end.failure.empty())
            continue;
        ++failures;
        end = Shorten(session, start, std::move(end));
        ADD_FAILURE() << end.failure << "\n"
                      << end.details << "\nSeed " << seed << ", with " << transmitter.description << ":\n"
                      << end.story;
    }
    for (const auto& [what, count] : tally)
        std::printf("%8d %s\n", count, what.c_str());
    if (wish || failures > 0)
        return;
    for (const char* const depth : Depths)
        EXPECT_GT(tally[depth], 0) << depth;
}

TEST(TheConfiguration, IsWhatTheUserDecidedInTheseCases) {
    const auto then = [](const Action& action, DWORD milliseconds, ParameterId id = {},
                         std::u16string_view value = {}) {
        const std::string entry = value.empty() ? "" : " " + std::to_string(id) + " " + ToUtf8(value);
        return Step{action.deed, action.text + entry, id, std::u16string(value), milliseconds};
    };
    constexpr ParameterId urv = primary_upper_range_value, damping = primary_damping_value;
    constexpr DWORD rest = Step::UntilAllRests;
    const std::pair<const char*, Session> cases[] = {
        {"a Cancel during a reading takes back only what came after the Apply",
         {then(OpenOnline, 500), then(OpenOffline, 1), then(EnterOffline, 1, urv, u"350"),
          then(ApplyOffline, 300), then(EnterOffline, 300, urv, u"300"), then(CancelOffline, 1),
          then(Download, rest)}},
        {"an entry in the control that was opened again outlasts the OK before it",
         {then(OpenOnline, 500), then(OpenOffline, 1), then(OkOffline, 300), then(OpenOffline, 1),
          then(EnterOffline, rest, urv, u"500")}},
        {"a download takes no online entry that came after its request",
         {then(OpenOnline, rest), then(Download, 2000), then(CancelTransfer, 2000), then(Download, 2000),
          then(EnterOnline, 1, urv, u"308"), then(CancelOnline, rest)}},
        {"a Cancel takes the online entries back also while the device is read again",
         {then(OpenOnline, rest), then(DisconnectUnderControl, rest), then(Connect, 2000),
          then(EnterOnline, 300, urv, u"308"), then(CancelOnline, 300), then(Download, rest)}},
        {"a download takes the online entries also when the device must be read again",
         {then(OpenOnline, rest), then(EnterOnline, 1, damping, u"2"), then(ApplyOnline, 1000),
          then(LoseReplies, 1000, {}, u"1"), then(EnterOnline, 1, damping, u"3"), then(Download, rest)}},
    };
    const Outlasting uploaded = UploadedFrom({});
    for (const auto& [name, session] : cases) {
        const Outlasting end = Play(session, uploaded);
        EXPECT_EQ(end.failure, "") << name << "\n" << end.details << "\n" << end.story;
        EXPECT_TRUE(!end.failure.empty() || std::ranges::count(end.story, '\n') == std::ssize(session))
            << "Steps were impossible in:\n"
            << end.story;
    }
}

} // namespace
