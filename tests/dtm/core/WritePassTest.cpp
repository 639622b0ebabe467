/*
 * Random edits are typed into the online page, applied, and compared with what the device gives
 * after a new connect. Snapshots are maps from a parameter to its number and unit as one text, so
 * pages and device can be compared whole or parameter by parameter. The second test stalls the
 * channel in the middle of a reading and types meanwhile, and the third looks at a field that a
 * new mode brings into sight. The generator is a member with a fixed seed, so each test starts the
 * same sequence anew.
 */
#include "tests/support/HostedDtm.h"

#include <map>
#include <random>
#include <ranges>

using namespace testing;
using namespace Transmitter;

namespace {

// TypeSomething looks up its values here with at(), and the snapshots cover just these parameters.
const std::map<ParameterId, std::vector<const char16_t*>> Choices = {
    {primary_output_transfer_function, {u"0", u"240", u"242"}},
    {secondary_output_transfer_function, {u"0", u"240", u"242"}},
    {primary_units, {u"1", u"8", u"12", u"17", u"19", u"57"}},
    {secondary_units, {u"6", u"8", u"17", u"19", u"57"}},
    {primary_upper_range_value, {u"20", u"40", u"60"}},
    {primary_lower_range_value, {u"0", u"2"}},
    {primary_efac_value, {u"80", u"150"}},
    {secondary_efac_value, {u"70", u"120"}},
    {primary_eoff_value, {u"0", u"1.5"}},
    {secondary_eoff_value, {u"0", u"2.5"}},
    {varPVUserSqrtValue, {u"4", u"8"}},
    {varSVUserSqrtValue, {u"5", u"9"}},
    {primary_damping_value, {u"1", u"2"}},
    {M1_Display, {u"0", u"128"}},
};

// Both split at the first space: "40 mbar" gives "40" and " mbar", the unit with its space. UnitOf
// needs that space, which VisibleValues puts in even before an empty unit.
std::string NumberOf(const std::string& value) { return value.substr(0, value.find(' ')); }
std::string UnitOf(const std::string& value) { return value.substr(value.find(' ')); }

class WritePass : public HostedDtm {
protected:
    using Values = std::map<ParameterId, std::string>;

    /// Each value with its unit.
    Values VisibleValues() const {
        Values values;
        for (const auto& [id, choices] : Choices) {
            const IXMLDOMDocument2 data = Describe(OnlineView, id);
            // Hidden parameters stay out of the map, so contains() tells whether a field is
            // visible.
            if (Host::ValueOf(data, u"//@visible") == u"1")
                values[id] = ToUtf8(Host::ValueOf(data, u"//@value | //@selectedIndex") + u' ' +
                                    Host::ValueOf(data, u"//@unit"));
        }
        return values;
    }
    Values ReadAfresh() {
        // This may replace what the page shows, so a caller that needs the shown values has to
        // take them first.
        EXPECT_TRUE(frame.Disconnect() && frame.Connect());
        Manage(OnlineView, Action::Refresh);
        Settle();
        return VisibleValues();
    }
    /// One to four entries. Gives those that were taken.
    std::vector<std::pair<ParameterId, std::string>> TypeSomething() {
        std::vector<std::pair<ParameterId, std::string>> typed;
        for (auto edits = 1 + random() % 4; edits > 0; --edits) {
            // Taken anew for each edit, because an edit before it may have hidden a field or
            // brought one into sight. At least one field must be visible, or the remainder below
            // would divide by zero.
            const Values visible = VisibleValues();
            const ParameterId id =
                std::next(visible.begin(), static_cast<int>(random() % visible.size()))->first;
            const char16_t* value = Choices.at(id)[random() % Choices.at(id).size()];
            Bstr refusal;
            Access()->SetEngineeringValue(OnlineView, id, Bstr(value).Get(), refusal.Out());
            // A refused value is left out, so the result can be empty; a parameter drawn twice
            // stands in it twice.
            if (refusal.View().empty())
                typed.emplace_back(id, ToUtf8(value));
        }
        return typed;
    }

    std::mt19937 random{7};
};

/// The online values go on into the configuration, so a stale one would reach the device with the next
/// download.
TEST_F(WritePass, AfterASuccessTheDeviceHoldsWhatWasTypedAndWhatIsShown) {
    StartOnline();
    OpenOnlineView();
    int successes = 0;
    for (int round = 0; round < 20; ++round) {
        const Values before = VisibleValues();
        const auto typed = TypeSomething();
        SCOPED_TRACE("round " + std::to_string(round) + " from " + PrintToString(before) + ", typed " +
                     PrintToString(typed));
        // Taken from the page and not from the typed text, so it has the page's own decimals and
        // unit.
        const Values wanted = VisibleValues();
        errors.clear();
        Apply(OnlineView);
        const Values shown = VisibleValues();
        const Values held = ReadAfresh();
        // Errors of the apply and of the new reading both count here. Such a round proves nothing
        // about success and is skipped, not failed.
        if (!errors.empty())
            continue;
        ++successes;
        EXPECT_EQ(shown, held);
        // An entry that a later choice has hidden is not in wanted and is passed over. One typed
        // twice is held against what the page showed last.
        for (const ParameterId id : std::views::keys(typed)) {
            // Typing the number that was there is no edit.
            if (!wanted.contains(id) ||
                (before.contains(id) && NumberOf(wanted.at(id)) == NumberOf(before.at(id))))
                continue;
            // The transmitter converts the range into a new unit of its output.
            const bool isRange = id == primary_lower_range_value || id == primary_upper_range_value;
            if (isRange && UnitOf(held.at(id)) != UnitOf(wanted.at(id)))
                continue;
            EXPECT_THAT(held, Contains(Pair(id, wanted.at(id))));
        }
    }
    // Without this floor, a DTM that reported an error in every round would pass.
    EXPECT_GT(successes, 10);
}

TEST_F(WritePass, AReadingOfTheDeviceChangesNothingOnThePages) {
    StartOnline();
    OpenOnlineView();
    for (int round = 0; round < 20; ++round) {
        std::string story = "round " + std::to_string(round) + " from " + PrintToString(ReadAfresh());
        story += ", typed " + PrintToString(TypeSomething());
        Values wanted = VisibleValues();
        ASSERT_TRUE(frame.Disconnect() && frame.Connect());
        // Stalls the channel after 1 to 25 exchanges, so that the comparison meets the reading at
        // varying points.
        AfterExchanges(1 + random() % 25, [this] { frame.Channel().SetStalled(true); });
        Manage(OnlineView, Action::Refresh);
        clock.Turn(1000);
        EXPECT_EQ(VisibleValues(), wanted) << story;

        // These edits alter the page, so the snapshot is renewed before the rest of the reading
        // comes in.
        story += ", and meanwhile " + PrintToString(TypeSomething());
        wanted = VisibleValues();
        ResumeWorker();
        EXPECT_EQ(VisibleValues(), wanted) << story;
        Apply(OnlineView);
    }
}

TEST_F(WritePass, WhatComesIntoSightIsReadFromTheDevice) {
    // Set before the connect, so that the 8 has to come from the transmitter.
    state.primary.cutoff = 8;
    StartOnline();
    OpenOnlineView();
    Edit(OnlineView, primary_output_transfer_function, u"242");
    Apply(OnlineView);
    EXPECT_THAT(Shown(OnlineView, varPVUserSqrtValue), StartsWith("8"));
}

} // namespace
