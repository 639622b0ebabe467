// The transmitter gets only what the user chose: sessions at the online control, on a line that fails now and
// then, with a transmitter that others change too.
//
// SESSIONS=<first seed>,<seeds> in the environment gives a longer run, or repeats a session.
#include "tests/dtm/core/sessions/OnlineSession.h"
#include "tests/frame/careless/Dice.h"
#include "tests/support/PlantTransmitters.h"

using namespace Transmitter;
using Simulation::Fault;
using Simulation::TransmitterState;

namespace {

using Step = OnlineSession::Step;
using Session = std::vector<Step>;

Step Enter(ParameterId id, std::u16string_view value) {
    return {.deed = &OnlineSession::Enter, .id = id, .value = std::u16string(value)};
}
Step Rerange(ParameterId id, std::u16string_view value) {
    return {.deed = &OnlineSession::Rerange, .id = id, .value = std::u16string(value)};
}
Step Change(std::string_view text, void (*intervention)(TransmitterState&)) {
    return {.deed = &OnlineSession::Intervene, .intervention = intervention, .text = std::string(text)};
}
Step Disturb(std::string_view text, Fault fault, int times, int after = 0) {
    return {.deed = &OnlineSession::Disturb,
            .fault = fault,
            .times = times,
            .after = after,
            .text = std::string(text)};
}
const Step Apply{.deed = &OnlineSession::Apply};
const Step Reconnect{.deed = &OnlineSession::Reconnect};

/// Those of the PV come first.
const std::pair<ParameterId, std::vector<const char16_t*>> Entries[] = {
    {primary_upper_range_value, {u"300", u"50", u"7"}},
    {primary_lower_range_value, {u"0", u"50", u"2"}},
    {primary_units, {u"8", u"7", u"12", u"6", u"1", u"17", u"19", u"57"}},
    {primary_output_transfer_function, {u"0", u"240", u"242"}},
    {primary_eoff_value, {u"10", u"0"}},
    {primary_efac_value, {u"80", u"100"}},
    {varPVUserSqrtValue, {u"4", u"8"}},
    {secondary_units, {u"6", u"7", u"12", u"17", u"57"}},
    {secondary_output_transfer_function, {u"0", u"240", u"242"}},
    {secondary_eoff_value, {u"10", u"0"}},
    {secondary_efac_value, {u"80", u"100"}},
    {varSVUserSqrtValue, {u"4", u"8"}},
    {primary_damping_value, {u"2", u"0.5"}},
    {tag, {u"FT-7", u"PT-1001"}},
    {analog_alarm_code, {u"1", u"0"}},
    {M1_Display, {u"128", u"0"}},
    {polling_address, {u"3", u"0"}},
    {final_assembly_number, {u"77", u"123456"}},
};

constexpr size_t PrimaryEntries = 7;

const Step NewLrvByWizard = Rerange(primary_lower_range_value, u"4000");
const Step Reranges[] = {
    NewLrvByWizard,
    Rerange(primary_upper_range_value, u"36000"),
    Rerange(secondary_eoff_value, u"5"),
    Rerange(secondary_efac_value, u"60"),
};

const Step NewUrv = Change("another master sets the URV to 200 mbar",
                           [](TransmitterState& state) { state.upperRange = 20000; });
const Step DisplayCode = Change("the display needs an access code",
                                [](TransmitterState& state) { state.settings.accessCodeB[0] = 1; });
const Step Interventions[] = {
    NewUrv,
    DisplayCode,
    Change("another master sets the LRV to 30 mbar",
           [](TransmitterState& state) { state.lowerRange = 3000; }),
    Change("another master sets the damping to 4 s", [](TransmitterState& state) { state.damping = 4; }),
    Change("another master sets the PV offset to 5",
           [](TransmitterState& state) { state.primary.offset = state.primary.IsFlow() ? 0 : 5; }),
    Change("another master sets the PV unit to bar",
           [](TransmitterState& state) { state.primary.SetUnit(7); }),
    Change("another master sets the SV unit to kPa",
           [](TransmitterState& state) { state.secondary.SetUnit(12); }),
    Change("another master makes the PV a flow",
           [](TransmitterState& state) { state.primary.SetTransferFunction(240); }),
    Change("another master sets the tag to X",
           [](TransmitterState& state) { state.tag = Simulation::PackedText<6>("X"); }),
    Change("somebody turns the write protection on or off",
           [](TransmitterState& state) { state.writeProtected = !state.writeProtected; }),
    Change("the factory mode needs an access code",
           [](TransmitterState& state) { state.settings.accessCodeA[0] = 1; }),
};

Step RandomFault(Dice& dice) {
    static constexpr std::pair<Fault, const char*> faults[] = {
        {Fault::NoReply, "get no reply"},
        {Fault::Busy, "find the transmitter busy"},
        {Fault::CommunicationError, "end with a communication error"},
        {Fault::ShortReply, "get a reply that is too short"},
        {Fault::UnknownResponseCode, "get an unknown response code"},
        {Fault::LateReply, "get the reply to the request before"},
        {Fault::WrongCommand, "get a reply to another command"},
    };
    const auto& [fault, name] = dice.Pick(faults);
    const int times = dice.OneOf({1, 1, 3, 15}), after = dice.Below(12);
    return Disturb("(after " + std::to_string(after) + " more exchanges, " + std::to_string(times) + " " +
                       name + ")",
                   fault, times, after);
}

Session RandomSession(uint32_t seed) {
    Dice dice(seed);
    // A few settings only, so that the steps meet.
    const size_t choice = dice.Chance(50) ? PrimaryEntries : std::size(Entries);
    std::vector<std::pair<ParameterId, std::vector<const char16_t*>>> entries;
    while (entries.size() < 4)
        entries.push_back(Entries[dice.Below(choice)]);
    Session session;
    while (session.size() < 12) {
        const int ticket = dice.Below(100);
        if (ticket < 45) {
            const auto& [id, values] = dice.Pick(entries);
            session.push_back(Enter(id, dice.Pick(values)));
        } else if (ticket < 65) {
            session.push_back(Apply);
        } else if (ticket < 70) {
            session.push_back({.deed = &OnlineSession::Ok});
        } else if (ticket < 72) {
            session.push_back({.deed = &OnlineSession::Cancel});
        } else if (ticket < 77) {
            session.push_back(dice.Pick(Reranges));
        } else if (ticket < 79) {
            session.push_back({.deed = &OnlineSession::Upload});
        } else if (ticket < 83) {
            session.push_back(Reconnect);
        } else if (ticket < 93) {
            session.push_back(RandomFault(dice));
        } else {
            session.push_back(dice.Pick(Interventions));
        }
    }
    return session;
}

/// Leaves out each step that the failure does not need.
Session Shorten(Session session, const Simulation::SimulatedTransmitter& with, std::string_view failure) {
    for (size_t step = session.size(); step-- > 0;) {
        Session shorter = session;
        shorter.erase(shorter.begin() + static_cast<std::ptrdiff_t>(step));
        if (OnlineSession::Play(shorter, with).failure == failure)
            session = shorter;
    }
    return session;
}

TEST(TheTransmitter, GetsOnlyWhatTheUserChose) {
    uint32_t seed = 1, seeds = 30;
    const char* const wish = std::getenv("SESSIONS");
    ASSERT_TRUE(!wish || std::sscanf(wish, "%u,%u", &seed, &seeds) == 2) << wish;

    const std::vector<PlantTransmitter> plant = MakePlantTransmitters();
    int failures = 0;
    constexpr int enough = 5;
    for (const uint32_t end = seed + seeds; seed < end && (wish || failures < enough); ++seed) {
        const Session session = RandomSession(seed);
        const PlantTransmitter& transmitter = plant[seed % plant.size()];
        const std::string failure = OnlineSession::Play(session, transmitter.device).failure;
        if (failure.empty())
            continue;
        ++failures;
        const auto [kind, details, story] =
            OnlineSession::Play(Shorten(session, transmitter.device, failure), transmitter.device);
        ADD_FAILURE() << failure << "\n  " << details << "\nSeed " << seed << ", with "
                      << transmitter.description << ":\n"
                      << story;
    }
}

TEST(TheTransmitter, GetsOnlyWhatTheUserChoseInTheseCases) {
    const std::pair<const char*, Session> cases[] = {
        {"a new unit relabels only what is entered",
         {Enter(primary_lower_range_value, u"50"), Apply, Enter(primary_units, u"12"),
          Enter(primary_upper_range_value, u"40"), Apply}},
        {"the same number in another unit is an entry",
         {Enter(primary_upper_range_value, u"100"), Apply, Enter(primary_units, u"1"),
          Enter(primary_upper_range_value, u"100"), Apply}},
        {"a mode that is taken back leaves the unit alone",
         {Enter(primary_output_transfer_function, u"240"), Enter(primary_output_transfer_function, u"0"),
          Apply}},
        {"an entry leaves alone what somebody else has changed",
         {Enter(primary_damping_value, u"2"), Apply, NewUrv, Enter(primary_lower_range_value, u"20"), Apply}},
        {"a rerange leaves alone what somebody else has changed",
         {Enter(primary_damping_value, u"2"), Apply, NewUrv, NewLrvByWizard}},
        {"an entry after a failed first reading",
         {Disturb("no reply for a while", Fault::NoReply, 10), Enter(primary_upper_range_value, u"4"),
          Apply}},
        {"three lost replies block no later apply",
         {Enter(primary_damping_value, u"2"), Disturb("three replies are lost", Fault::NoReply, 3), Apply}},
        {"a refused display setting is not shown as the transmitter's",
         {DisplayCode, Enter(M1_Display, u"128"), Apply}},
        {"a polling address is remembered, and can be taken back",
         {Enter(polling_address, u"3"), Apply, Reconnect, Enter(polling_address, u"0"), Apply}},
    };
    for (const auto& [name, session] : cases) {
        const auto [failure, details, story] = OnlineSession::Play(session);
        EXPECT_EQ(failure, "") << name << "\n  " << details << "\n" << story;
        EXPECT_TRUE(!failure.empty() || std::ranges::count(story, '\n') > std::ssize(session))
            << "Steps were impossible in:\n"
            << story;
    }
}

} // namespace
