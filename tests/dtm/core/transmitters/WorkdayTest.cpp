// An engineer's work with each transmitter that a plant may have.
#include "tests/support/HostedDtm.h"
#include "tests/support/PlantTransmitters.h"
#include "tests/support/SettingValues.h"

using namespace testing;
using namespace Transmitter;

namespace {

using Settings = std::set<ParameterId>;

// The value is text, as a user would type it, and Edit passes it on to the view unchanged.
struct Entry {
    ParameterId id;
    std::u16string value;
};

/// Judged by what the transmitter holds, and by all that the user is told.
class Workday : public HostedDtm, public WithParamInterface<PlantTransmitter> {
protected:
    Workday() { device = GetParam().device; }

    void Connect();
    void Disconnect();
    void Upload();
    void Download(const std::vector<Entry>& entries);
    void OpenOnline();
    void ApplyOnline(const Entry& entry);
    void ReadCyclically();
    void UseHandheld();
    void SaveAndLoad();

    // Gives what the DTM shows in a view. The default is the offline page, which the checks treat
    // as the configuration, while Held gives the transmitter's side.
    SettingValues Page(ViewMode view = OfflineView) const { return ShownBy(*Access().Get(), view); }
    SettingValues Held() const;
    Settings FindUntruths(const SettingValues& page) const;
    /// Fails on a message that names no setting, and on every box.
    Settings TakeNamed();
    void ExpectUnchanged(const SettingValues& before, const Settings& changed) const;
    void ExpectComparison();

    // A first byte other than zero in access code A counts as refused access, and the expectations
    // below change with it.
    bool IsAccessRefused() const { return state.settings.accessCodeA[0] != 0; }
    std::u16string Attribute(ParameterId id, std::u16string_view name) const {
        return Host::ValueOf(Describe(OfflineView, id), u"//@" + std::u16string(name));
    }

    /// False for a date that was never set.
    const bool m_hasDate = state.date[1] >= 1 && state.date[1] <= 12;
    /// Since the last connect: those that tell where to enter the access codes.
    int m_accessMessages = 0;
};

/// Also what the present modes hide, and what no page shows.
SettingValues Workday::Held() const {
    SettingValues values = HeldBy(state);
    // The mask leaves 0 or 128, the same two numbers that the test enters for this setting.
    values[M1_Display] = {double(state.display & 0x80)};
    values[varPVUserSqrtValue] = {state.primary.cutoff};
    values[varSVUserSqrtValue] = {state.secondary.cutoff};
    values[response_preambles] = {double(state.responsePreambles)};
    return values;
}

// Returns the ids whose value on the page differs from what the transmitter holds, less those for
// which a difference proves nothing. An empty set means that page and transmitter agree.
Settings Workday::FindUntruths(const SettingValues& page) const {
    Settings untruths = FindDifferences(page, Held());
    untruths.erase(polling_address); // no command reads it
    // With access refused, a difference here is not counted. Download has to put this id back by
    // itself where a message about it is due.
    if (IsAccessRefused())
        untruths.erase(M1_Display);
    if (!m_hasDate)
        untruths.erase(date);
    return untruths;
}

// Turns the pending messages into the set of settings that they name. Errors and dialogs are
// emptied on the way, so a message is judged once and the next call sees what came after this one.
// Messages about access codes are counted in m_accessMessages and not returned.
Settings Workday::TakeNamed() {
    EXPECT_THAT(std::exchange(dialogs, {}), IsEmpty());
    std::vector<std::pair<std::string, ParameterId>> labels;
    // The labels come from the offline description of the ids in Held, so a message about a
    // setting outside Held would count as naming none.
    for (const auto& [id, value] : Held())
        labels.emplace_back(ToUtf8(Attribute(id, u"label")), id);
    Settings named;
    for (const std::string& error : std::exchange(errors, {})) {
        // Both texts must occur. Such a message names no setting by design, so it must skip the
        // search for labels, which would fail it.
        if (error.find("access code") != error.npos && error.find("DTMSettings.xml") != error.npos) {
            ++m_accessMessages;
            continue;
        }
        // The set has to grow with each remaining message. A second message that names just the
        // same settings therefore fails as well, which catches a user being told the same thing
        // twice.
        const size_t before = named.size();
        for (const auto& [label, id] : labels)
            if (error.find(label) != error.npos)
                named.insert(id);
        EXPECT_GT(named.size(), before) << "told: " << error;
    }
    return named;
}

// Compares a snapshot taken before a step with what the transmitter holds now. A difference passes
// if its id is in changed, or if it is one of the six followers and changed holds the setting that
// SettingOf gives for it.
void Workday::ExpectUnchanged(const SettingValues& before, const Settings& changed) const {
    // The transmitter sets these when an output changes between pressure and flow.
    const Settings followMode = {primary_units,   primary_efac_value,   primary_eoff_value,
                                 secondary_units, secondary_efac_value, secondary_eoff_value};
    for (const ParameterId id : FindDifferences(before, Held()))
        EXPECT_TRUE(changed.contains(id) || (followMode.contains(id) && changed.contains(SettingOf(id))))
            << ToUtf8(Attribute(id, u"label")) << " was changed, and nobody has entered it";
}

// The frame's own comparison must reach the same verdict as FindUntruths. Differences which that
// method leaves out, such as the polling address, must therefore still give "equal".
void Workday::ExpectComparison() {
    EXPECT_EQ(Host::ValueOf(frame.Compare(), u"//CompareResult/@statusFlag"),
              FindUntruths(Page()).empty() ? u"equal" : u"notEqual");
    EXPECT_THAT(TakeNamed(), IsEmpty());
}

// A failed ASSERT leaves this method alone; the test body goes on with its next step.
void Workday::Connect() {
    ASSERT_TRUE(frame.Connect());
    m_accessMessages = 0;
}

void Workday::Disconnect() {
    ASSERT_TRUE(frame.Disconnect());
    // This has to come before the count is checked, because TakeNamed is what counts the messages
    // still waiting.
    EXPECT_THAT(TakeNamed(), IsEmpty());
    const uint8_t refusal = state.settings.accessRefusal;
    // One hint about the access codes is due per connection, and just for refusals 2 and 16. With
    // another refusal, or with access granted, the count must be 0.
    EXPECT_EQ(m_accessMessages, IsAccessRefused() && (refusal == 2 || refusal == 16) ? 1 : 0);
}

// An upload may change the configuration but not the transmitter. Afterwards the offline page has
// to agree with the transmitter, without a message.
void Workday::Upload() {
    SCOPED_TRACE("upload");
    const SettingValues before = Held();
    ASSERT_TRUE(frame.Run(Transfer::Upload));
    Settle();
    EXPECT_THAT(TakeNamed(), IsEmpty());
    EXPECT_THAT(FindUntruths(Page()), IsEmpty());
    ExpectUnchanged(before, {});
    ExpectComparison();
}

void Workday::Download(const std::vector<Entry>& entries) {
    std::string story = "download";
    // Settings that differ before an entry is made are written too, so they count as allowed
    // changes. For a call without entries they are the whole set, as with the spare at the end of
    // the test.
    Settings changed = FindUntruths(Page());
    for (const auto& [id, value] : entries) {
        Edit(OfflineView, id, value);
        changed.insert(id);
        story += " " + ToUtf8(Attribute(id, u"label") + u" " + value);
    }
    SCOPED_TRACE(story);
    Apply(OfflineView);
    // Taken after Apply and before the transfer: the configuration already has the new entries,
    // while the transmitter still has its old values.
    const SettingValues before = Held(), configuration = Page();

    const bool success = frame.Run(Transfer::Download);
    Settle();
    // Either output in flow mode is enough, and the configuration decides, not the transmitter's
    // present mode.
    const bool isFlow = configuration.at(primary_output_transfer_function).number != 0 ||
                        configuration.at(secondary_output_transfer_function).number != 0;
    // The one failure that is accepted: a flow configuration while access is refused. Exactly one
    // message must say that nothing was written and mention the model. It is removed before
    // TakeNamed, which expects messages about settings, and the transmitter must then hold what it
    // held before.
    if (!success && isFlow && IsAccessRefused()) { // it depends on the model, which nobody knows
        EXPECT_EQ(std::erase_if(errors,
                                [](const std::string& error) {
                                    return error.starts_with("Nothing was written") &&
                                           error.find("model") != error.npos;
                                }),
                  1U);
        EXPECT_THAT(TakeNamed(), IsEmpty());
        return ExpectUnchanged(before, {});
    }
    // Printing the errors also clears them, so a failed download does not spoil the checks of the
    // next step.
    ASSERT_TRUE(success) << PrintToString(std::exchange(errors, {}));
    EXPECT_THAT(FindDifferences(Page(), configuration), IsEmpty())
        << "the download changed the configuration";
    // After a download that succeeded, the settings still differing from the configuration must be
    // exactly those that the user was told about.
    Settings named = TakeNamed(), due = FindUntruths(configuration);
    // FindUntruths has dropped this id because access is refused. If it was entered as 128 with
    // both outputs in pressure mode, due becomes {M1_Display} plus other differences, and a
    // message must name it. In the other refused cases a message about it is neither required nor
    // held against the download.
    if (IsAccessRefused() && !isFlow && changed.contains(M1_Display))
        due.insert(M1_Display);
    else if (IsAccessRefused()) // nobody knows what the transmitter holds
        named.erase(M1_Display);
    EXPECT_EQ(named, due);
    ExpectUnchanged(before, changed);
    ExpectComparison();
}

// Reads five parameters through the online view, twice, so the checks see the result of a repeated
// reading. Reading must cause no message, leave the online page equal to the transmitter and not
// mark the data as changed. It needs an open online view.
void Workday::ReadCyclically() {
    for (int cycle = 0; cycle < 2; ++cycle) {
        for (const ParameterId id : {primary_value, secondary_value, primary_damping_value,
                                     secondary_output_transfer_function, M1_Display})
            Manage(OnlineView, Action::ReadParameter, FromUtf8(std::to_string(id)));
        Settle();
    }
    EXPECT_THAT(TakeNamed(), IsEmpty());
    EXPECT_THAT(FindUntruths(Page(OnlineView)), IsEmpty());
    // With the primary output in pressure mode, the range units must be shown the same as the
    // primary units.
    EXPECT_TRUE(state.primary.IsFlow() ||
                Shown(OnlineView, varPVRangeUnits) == Shown(OnlineView, primary_units))
        << "no wizard works";
    EXPECT_EQ(Item(u"IsDirty"), "0") << "the control would ask about changes that nobody has made";
}

void Workday::OpenOnline() {
    SCOPED_TRACE("open the online parameters");
    const SettingValues before = Held();
    OpenOnlineView();
    ReadCyclically();
    // This is the offline page: opening the online view must leave the configuration in step with
    // the transmitter too.
    EXPECT_THAT(FindUntruths(Page()), IsEmpty());
    ExpectUnchanged(before, {});
}

// Changes one setting directly in the transmitter. Messages are taken before ReadCyclically, which
// itself expects none, so a refusal of M1_Display has to be collected first.
void Workday::ApplyOnline(const Entry& entry) {
    SCOPED_TRACE("online " + ToUtf8(Attribute(entry.id, u"label") + u" " + entry.value));
    const SettingValues before = Held();
    Edit(OnlineView, entry.id, entry.value);
    Apply(OnlineView);
    const bool isRefused = entry.id == M1_Display && IsAccessRefused();
    EXPECT_THAT(TakeNamed(), isRefused ? Settings{M1_Display} : Settings{});
    // The entered setting may change but need not, which also covers a refused one.
    ExpectUnchanged(before, {entry.id});
    EXPECT_FALSE(state.offline);
    ReadCyclically();
    EXPECT_THAT(FindUntruths(Page()), IsEmpty()) << "the configuration has not followed";
}

// Writes to the simulated transmitter behind the DTM's back. The reading after each change must
// then show the new values.
void Workday::UseHandheld() {
    SCOPED_TRACE("a hand-held changes units and modes");
    constexpr uint8_t kilopascal = 12, litresPerMinute = 17;
    // The unit has to suit the present mode of each variable, so it is chosen before the modes are
    // switched below.
    for (Simulation::MeasuredVariable* variable : {&state.primary, &state.secondary})
        variable->SetUnit(variable->IsFlow() ? litresPerMinute : kilopascal);
    ReadCyclically();
    // Switches each output to the other mode: one in flow gets 0, one in pressure gets 240.
    for (Simulation::MeasuredVariable* variable : {&state.primary, &state.secondary})
        variable->SetTransferFunction(variable->IsFlow() ? 0 : 240);
    ReadCyclically();
}

// Checks the saved parameters twice: by reloading the same DTM, and by giving them to a second
// instance.
void Workday::SaveAndLoad() {
    SCOPED_TRACE("save and load");
    const SettingValues configuration = Page();
    const IXMLDOMDocument2 parameters = frame.GetParameters();
    Reload();
    EXPECT_THAT(FindDifferences(Page(), configuration), IsEmpty());
    // A model code that is not available counts as empty text. The pattern " *" allows trailing
    // blanks, so a padded code still matches.
    EXPECT_THAT(ToUtf8(Attribute(modelcode, u"available") == u"1" ? Attribute(modelcode, u"value") : u""),
                IsAccessRefused() ? MatchesRegex("unknown *")
                                  : MatchesRegex(state.settings.modelCode + " *"));

    Host::FrameListener nobody;
    Host::Frame other({.schemaFolder = FromUtf8(SchemaFolder().string())}, nobody, line);
    other.InitNew(CreateDtm());
    const Settings range = {primary_output_transfer_function, primary_units, primary_lower_range_value,
                            primary_upper_range_value};
    // Marks the four settings as writable in the saved document itself, which is the one handed to
    // the second instance below.
    for (const ParameterId id : range)
        FindVariable(parameters, Attribute(id, u"name"))
            .selectSingleNode(u"fdt:StatusInformation")
            .setAttribute(u"writeAccess", u"1");
    EXPECT_TRUE(other.SetParameters(parameters));
    SettingValues taken = ShownBy(*other.Dtm().As<IParameterAccess>().Get(), OfflineView);
    // Only these four are compared; what the second instance shows for other settings is not
    // judged.
    std::erase_if(taken, [&range](const auto& value) { return !range.contains(value.first); });
    EXPECT_THAT(FindDifferences(taken, configuration), IsEmpty()) << "another instance";
}

TEST_P(Workday, IsTheSameWithEachTransmitter) {
    const uint8_t revision = state.settings.revision;
    Start();
    // The address must be in the frame's parameters before Connect.
    if (state.pollingAddress == 5) { // the frame knows this one
        const IXMLDOMDocument2 parameters = frame.GetParameters();
        parameters.selectSingleNode(u"//SlaveAddress").setAttribute(u"slaveAddress", u"5");
        ASSERT_TRUE(frame.SetParameters(parameters));
    }
    Connect();
    Upload();
    Disconnect();
    SaveAndLoad();

    Connect();
    Download({{primary_damping_value, u"3"}, {primary_upper_range_value, u"11"}});
    Download({{analog_alarm_code, u"1"}});
    if (!state.primary.IsFlow()) {
        // Enters the value that is not shown now, so the download has a real change to make: "0"
        // becomes 128, anything else becomes 0.
        Download({{M1_Display, Shown(OfflineView, M1_Display) == "0" ? u"128" : u"0"}});
        Download({{primary_eoff_value, u"2"}});
    }
    // Two rounds per output lead to the other mode and back. From 0 with revision 1, the first
    // round enters 241, the second finds a number other than 0 and enters 0.
    for (const ParameterId mode : {primary_output_transfer_function, secondary_output_transfer_function})
        for (int change = 0; change < 2; ++change)
            if (Page().at(mode).number == 0)
                Download({{primary_lower_range_value, u"0"}, {mode, revision < 2 ? u"241" : u"242"}});
            else
                Download({{mode, u"0"}});

    OpenOnline();
    ApplyOnline({primary_damping_value, u"5"});
    // Looks at the last log entry, so it must stay directly behind the change it belongs to.
    EXPECT_THAT(LogEntries().back(), EndsWith("to \"" + Shown(OnlineView, primary_damping_value) + "\""));
    if (!state.primary.IsFlow()) {
        ApplyOnline({M1_Display, Shown(OnlineView, M1_Display) == "0" ? u"128" : u"0"});
        ApplyOnline({primary_eoff_value, u"4"});
    }
    UseHandheld();
    CloseView(OnlineView);
    Disconnect();

    SCOPED_TRACE("a spare takes its place");
    // The new transmitter shares just the revision with the old one. The configuration stays in
    // the DTM, and a download without entries must bring it across.
    device = Simulation::SimulatedTransmitter({.revision = revision});
    Connect();
    Download({});
    Disconnect();
}

INSTANTIATE_TEST_SUITE_P(Plant, Workday, ValuesIn(MakePlantTransmitters()));

} // namespace
