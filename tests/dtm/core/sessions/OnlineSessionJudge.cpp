// What must hold in a session, judged by what the simulated transmitter holds.
#include "frame/simulation/CommandTable.h"
#include "tests/dtm/core/sessions/OnlineSession.h"

#include <algorithm>

using namespace Transmitter;

namespace {

/// The commands that carry a setting. The first one writes it.
struct Setting {
    ParameterId id;
    std::vector<uint8_t> commands;
};
// Settings with the same first command are written together, such as tag, descriptor and date with
// 18. Write relies on this when it decides what a confirmation covers.
const Setting Settings[] = {
    {tag, {18, 13}},
    {descriptor, {18, 13}},
    {date, {18, 13}},
    {message, {17, 12}},
    {external_zero_code, {136, 137}},
    {temp_fail_code, {138, 139}},
    {primary_damping_value, {34, 15, 54}},
    {analog_alarm_code, {135, 15}},
    {final_assembly_number, {19, 16}},
    {polling_address, {6}},
    {M1_Display, {127}},
    {primary_output_transfer_function, {47, 129, 15}},
    {primary_units, {44, 53, 128, 133, 1, 3, 110, 130}},
    {primary_lower_range_value, {35, 15}},
    {primary_upper_range_value, {35, 15}},
    {primary_eoff_value, {128, 133}},
    {primary_efac_value, {128, 133}},
    {varPVUserSqrtValue, {140, 141}},
    {secondary_output_transfer_function, {129, 134}},
    {secondary_units, {53, 128, 133, 3, 110}},
    {secondary_eoff_value, {128, 133}},
    {secondary_efac_value, {128, 133}},
    {varSVUserSqrtValue, {140, 141}},
};

// The parameter must be in the table, since the result is dereferenced without a look at the end.
const Setting& Find(ParameterId id) { return *std::ranges::find(Settings, id, &Setting::id); }

// Tells the two outputs apart where one command writes both, as 128 and 140 do.
bool IsSecondary(ParameterId id) { return SettingOf(id) == secondary_output_transfer_function; }

} // namespace

// The entries

/// Keeps what the field of a new entry shows, and what has become of the others.
void OnlineSession::Note(ParameterId id) {
    const SettingValues page = Page();
    // A new unit or mode can change what the other entries of the same output mean, or hide them.
    const bool givesMeaning = id == primary_units || id == primary_output_transfer_function ||
                              id == secondary_units || id == secondary_output_transfer_function;
    for (auto& [other, entry] : m_entries) {
        if (other == id || !givesMeaning || SettingOf(other) != SettingOf(id))
            continue;
        // A field that still shows the same text now means it in the new unit: 10 typed beside
        // mbar becomes 10 inH2O. An entry whose text has changed or gone is given up.
        if (page.contains(other) && Shown(OnlineView, other) == entry.text)
            static_cast<OnlineEntry&>(entry) = LookAt(other, page);
        else
            entry.isPending = entry.isOwed = false;
        entry.value = AsTakenBy(state, entry.value);
    }

    Entry entry{LookAt(id, page), Shown(OnlineView, id)};
    m_touched.insert(id);
    // Beside a unit that is not the transmitter's it may be named instead.
    entry.isPending = m_isRead;
    // The user cannot know that the page is outdated.
    if (m_outdated.contains(id) && id != polling_address && !ShowsEntry(id))
        entry.isPending = entry.isOwed = false;
    m_entries[id] = entry;
    // The wider rounding goes into the kept entry alone. The local one stays exact, so a mere
    // neighbour is not taken for the value that the transmitter already holds.
    m_entries[id].value = AsTakenBy(state, entry.value);
    // Typing what the transmitter holds is no entry, once the page shows that. In another unit it is, also 0.
    const SettingValues held = AllHeldBy(state);
    if (id != polling_address && IsHeld(id, entry, held) && entry.unit == LookAt(id, held).unit) {
        m_entries[id].isOwed = false;
        const bool isRange = id == primary_lower_range_value || id == primary_upper_range_value;
        // Before the transmitter was read, the entry stays and is merely not owed. The same goes
        // for a range value that stands together with a new unit.
        if (m_isRead && !(isRange && m_entries.contains(primary_units)))
            m_entries.erase(id);
    }
}

void OnlineSession::OnExchange(uint8_t command, const Simulation::Telegram* reply) {
    // Counts off the exchanges that met an injected fault. This comes before the next fault is
    // started, so the exchange that starts it is not counted as disturbed.
    if (m_faultsLeft > 0) {
        --m_faultsLeft;
        m_hadFault = true;
    }
    if (m_coming && --m_coming->after == 0) {
        line.Inject(m_coming->fault, m_coming->times);
        m_faultsLeft = m_coming->times;
        m_coming.reset();
    }
    // A reply that is missing, belongs to another command or reports a failure confirms nothing,
    // even if the transmitter has acted.
    if (!reply || reply->command != command || !Simulation::ResponseCode::IsDone(reply->firstStatus) ||
        m_entries.empty())
        return;
    // Compared at the moment of the reply, so a value confirms an entry only while the transmitter
    // really holds it.
    const SettingValues held = AllHeldBy(state);
    for (const auto& [id, entry] : m_entries)
        if (std::ranges::count(Find(id).commands, command) && IsHeld(id, entry, held))
            m_confirmed.insert(id); // half a reply is enough
}

/// No command reads the polling address.
void OnlineSession::ForgetOutdated() {
    for (auto& [id, entry] : m_entries)
        entry.isPending &= !IsOutdated(id) || ShowsEntry(id); // else its unit may have gone, and it is named
    // Done after the entries, because IsOutdated looks at this set.
    std::erase_if(m_outdated, [](ParameterId id) { return id != polling_address; });
}

bool OnlineSession::IsOutdated(ParameterId id) const {
    // One outdated parameter casts doubt on all that share its SettingOf, since a changed mode or
    // unit changes what the others mean.
    return std::ranges::any_of(m_outdated, [id](ParameterId other) {
        return other != polling_address && SettingOf(other) == SettingOf(id);
    });
}

// What must hold

/// Runs an apply, or the command of a wizard, to its end.
bool OnlineSession::Write(const std::function<bool()>& request) {
    SettingValues page = Page();
    // An entry that is no longer on the page cannot be written, so nothing is expected of it.
    std::erase_if(m_entries, [&](const auto& entry) { return !page.contains(entry.first); });
    // Emptied before the request, because the exchanges that it causes fill the set again.
    m_confirmed.clear();
    m_hadFault = false;
    const bool wasInFactoryMode = state.offline;
    // A refused request is not judged, and its entries stay for the next attempt.
    if (!request())
        return false;
    Settle();

    // Copied first, because JudgeTransmitter replaces m_held, and JudgeEntry needs the state
    // before and after the write.
    const SettingValues before = m_held;
    JudgeTransmitter(m_entries);
    for (const auto& [id, entry] : m_entries)
        JudgeEntry(id, entry, before);
    // Being in the factory mode already before the request is not blamed on this write.
    if (state.offline && !wasInFactoryMode && !IsTold("reset"))
        Fail("The transmitter was left in its factory mode, and the user was not told.", {});

    // The frame goes on with the address it knew, so the page may now differ from the transmitter.
    if (m_held[polling_address] != before.at(polling_address))
        m_outdated.insert(polling_address);
    // A confirmed setting vouches for those written with it: a confirmed tag also clears
    // descriptor and date. A confirmed PV offset clears the other PV values of command 128, but
    // not those of the SV.
    for (const Setting& setting : Settings)
        for (const ParameterId id : m_confirmed)
            if (setting.commands.front() == Find(id).commands.front() &&
                IsSecondary(setting.id) == IsSecondary(id)) {
                m_touched.insert(setting.id);
                m_outdated.erase(setting.id);
            }
    // Until the transmitter was read they may come back to their fields.
    std::erase_if(m_entries,
                  [this](const auto& entry) { return !m_open || (m_isRead && !ShowsEntry(entry.first)); });
    // Cleared after the judgement, so that a later write cannot pass on the strength of an old
    // message.
    errors.clear();
    dialogs.clear();
    return true;
}

void OnlineSession::JudgeEntry(ParameterId id, const Entry& entry, const SettingValues& before) {
    const bool isHeld = IsHeld(id, entry, m_held);
    // Being held is not enough. If a damping of 5 arrives but its reply is lost, it is held and
    // not confirmed, and the user must be told. A value held already before needs no confirmation.
    const bool isDone = isHeld && (IsHeld(id, entry, before) || m_confirmed.contains(id));
    const std::string details =
        Label(id) + " " + entry.text + " was entered, the transmitter has " + TextOf(m_held, id);
    if (entry.isOwed && !isDone && !IsTold(Label(id)))
        Fail("An entry was not written or not confirmed, and the user was not told.", details);
    // Stricter than the check above: here even an error message does not excuse the DTM. A fault
    // on the line, outdated data or a value that the transmitter would refuse does.
    if (entry.isPending && !isHeld && !m_hadFault && !IsOutdated(id) && IsAcceptable(id))
        Fail("An entry was not written, although nothing stood against it.", details);
}

/// Nothing but these entries may have changed the transmitter since the last step.
void OnlineSession::JudgeTransmitter(const Entries& written) {
    // The snapshot moves on even when a failure is found, so each change is judged once.
    const SettingValues before = std::exchange(m_held, AllHeldBy(state));
    for (const ParameterId id : FindChanged(before, m_held)) {
        const auto entry = written.find(id);
        // An entry for the parameter is not enough; the new value must also be the one entered.
        if (entry == written.end() || !IsHeld(id, entry->second, m_held))
            Fail("The transmitter got a value that nobody chose.",
                 Label(id) + " was " + TextOf(before, id) + " and is " + TextOf(m_held, id));
    }
}

void OnlineSession::JudgePages() {
    // Open entries rightly differ from the transmitter, and a fault may have kept a field from
    // being read.
    if (m_hadFault || !m_entries.empty())
        return;
    const SettingValues page = Page();
    for (const auto& [id, value] : page)
        if (m_touched.contains(id) && IsEmpty(id))
            Fail("A field is empty on a sound line.", Label(id));
    for (const ParameterId id : FindDifferences(page, m_held))
        if (m_touched.contains(id) && !m_outdated.contains(id) && !ShowsEntry(id))
            Fail("The pages do not show what the transmitter holds.",
                 Label(id) + " is shown as " + TextOf(page, id) + ", the transmitter has " +
                     TextOf(m_held, id));
}

void OnlineSession::Fail(std::string_view kind, const std::string& details) {
    // The first failure is kept, since later ones may just follow from it.
    if (!m_outcome.failure.empty())
        return;
    m_outcome.failure = kind;
    m_outcome.details = details;
    // A set, so that a message told several times or in both lists appears once.
    std::set<std::string> told(errors.begin(), errors.end());
    told.insert(dialogs.begin(), dialogs.end());
    for (const std::string& text : told)
        m_outcome.details += "\n  told: " + text;
}

/// Whether the transmitter would take the entry.
bool OnlineSession::IsAcceptable(ParameterId id) const {
    // The number that would stand after the write: the entered one if there is one, otherwise the
    // one held. A range value is judged together with its partner this way.
    const auto wanted = [this](ParameterId each) {
        const auto entry = m_entries.find(each);
        return entry == m_entries.end() ? m_held.at(each).number : entry->second.value.number;
    };
    if (state.writeProtected)
        return false;
    // An alarm code is not counted on beside an entered address either, since that may switch
    // multidrop on or off.
    if (id == analog_alarm_code)
        return !state.IsMultidrop() && !m_entries.contains(polling_address);
    if (id == M1_Display)
        return state.settings.accessCodeA[0] == 0 && state.settings.accessCodeB[0] == 0;
    // Called for entries of the current write, so the lookup finds one.
    if (id == secondary_eoff_value || id == secondary_efac_value)
        return m_entries.at(id).unit.number != Simulation::UnitCode::NotUsed;
    if (id != primary_lower_range_value && id != primary_upper_range_value)
        return true;
    using Simulation::Sensor;
    // The range may be inverted. A lower value of 40000 Pa with an upper one of 0 gives 0 and
    // 40000, a span of 40000.
    const auto [lowest, highest] =
        std::minmax({wanted(primary_lower_range_value), wanted(primary_upper_range_value)});
    // With a new unit and a new mode in the same write, a range value is not counted on to arrive.
    const bool comesWithUnitAndMode =
        m_entries.contains(primary_units) && m_entries.contains(primary_output_transfer_function);
    return !comesWithUnitAndMode && lowest >= Sensor::LowerLimit && highest <= Sensor::UpperLimit &&
           highest - lowest >= Sensor::MinimumSpan;
}

/// What could not be read, or what the offline configuration keeps, is another matter.
bool OnlineSession::IsTold(std::string_view what) const {
    // The text has to name the thing itself, and a message of the two excluded kinds does not
    // count even if it does.
    const auto tells = [what](const std::string& text) {
        return text.find(what) != text.npos && text.find("could not be read") == text.npos &&
               text.find("offline configuration") == text.npos;
    };
    return std::ranges::any_of(errors, tells) || std::ranges::any_of(dialogs, tells);
}

/// By the pencil beside the field.
bool OnlineSession::ShowsEntry(ParameterId id) const {
    return Host::ValueOf(Describe(OnlineView, id), u"//@modified") == u"1";
}

/// The page shows a question mark until the value can be read.
bool OnlineSession::IsEmpty(ParameterId id) const {
    return Host::ValueOf(Describe(OnlineView, id), u"//@available") == u"0";
}

// The words of the page, which IsTold then looks for in the messages.
std::string OnlineSession::Label(ParameterId id) const {
    return ToUtf8(Host::ValueOf(Describe(OnlineView, id), u"//@label"));
}
