// What must hold in a session, judged by what the simulated transmitter holds.
#include "frame/simulation/CommandTable.h"
#include "tests/dtm/core/sessions/OnlineSession.h"

#include <algorithm>
#include <sstream>

using namespace Transmitter;

namespace {

constexpr uint8_t Revision = 3;

/// The commands that carry a setting. The first one writes it.
struct Setting {
    ParameterId id;
    std::vector<uint8_t> commands;
    /// What gives the number its meaning. Range values are compared in Pa.
    std::optional<ParameterId> unit = {};
};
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
    {primary_eoff_value, {128, 133}, primary_units},
    {primary_efac_value, {128, 133}, primary_units},
    {varPVUserSqrtValue, {140, 141}},
    {secondary_output_transfer_function, {129, 134}},
    {secondary_units, {53, 128, 133, 3, 110}},
    {secondary_eoff_value, {128, 133}, secondary_units},
    {secondary_efac_value, {128, 133}, secondary_units},
    {varSVUserSqrtValue, {140, 141}},
};

const Setting& Find(ParameterId id) { return *std::ranges::find(Settings, id, &Setting::id); }

bool IsSecondary(ParameterId id) { return SettingOf(id) == secondary_output_transfer_function; }

const Simulation::Unit& UnitOf(const SettingValue& code) {
    return *Simulation::FindUnit(static_cast<uint8_t>(code.number), Revision);
}

bool IsLinear(const SettingValues& values, ParameterId mode) { return values.at(mode).number == 0; }

std::string TextOf(const SettingValues& values, ParameterId id) {
    const auto value = values.find(id);
    if (value == values.end())
        return "hidden";
    std::ostringstream text;
    if (value->second.text.empty())
        text << value->second.number;
    else
        text << value->second.text;
    if (const auto unit = Find(id).unit)
        text << " in unit " << values.at(*unit).number;
    return text.str();
}

/// Whether the transmitter has kept a value, whatever unit it now has.
bool IsKept(ParameterId id, const SettingValues& before, const SettingValues& now) {
    SettingValue value = before.at(id);
    if (const auto unit = Find(id).unit)
        value.number = Convert(value.number, UnitOf(before.at(*unit)), UnitOf(now.at(*unit)));
    return now.at(id) == value;
}

} // namespace

// The entries

/// Keeps what the field of a new entry shows, and what has become of the others.
void OnlineSession::Note(ParameterId id) {
    const SettingValues page = Page();
    const auto look = [&page](ParameterId field) {
        const auto unit = Find(field).unit;
        return std::pair(page.at(field), unit ? page.at(*unit) : SettingValue{});
    };
    const bool givesMeaning = id == primary_units || id == primary_output_transfer_function ||
                              id == secondary_units || id == secondary_output_transfer_function;
    for (auto& [other, entry] : m_entries) {
        if (other == id || !givesMeaning || SettingOf(other) != SettingOf(id))
            continue;
        if (page.contains(other) && Shown(OnlineView, other) == entry.text)
            std::tie(entry.value, entry.unit) = look(other);
        else
            entry.isPending = entry.isOwed = false;
    }

    const auto [value, unit] = look(id);
    Entry entry{value, unit, Shown(OnlineView, id)};
    m_touched.insert(id);
    // Beside a unit that is not the transmitter's it may be named instead.
    entry.isPending = m_isRead;
    // The user cannot know that the page is outdated.
    if (m_outdated.contains(id) && id != polling_address && !ShowsEntry(id))
        entry.isPending = entry.isOwed = false;
    m_entries[id] = entry;
    // Typing what the transmitter holds is no entry, once the page shows that. In another unit it is, also 0.
    const auto unitId = Find(id).unit;
    const SettingValues held = Held();
    if (id != polling_address && IsHeld(id, entry, held) && (!unitId || entry.unit == held.at(*unitId))) {
        m_entries[id].isOwed = false;
        if (m_isRead)
            m_entries.erase(id);
    }
}

void OnlineSession::OnExchange(uint8_t command, const Simulation::Telegram* reply) {
    if (m_faultsLeft > 0) {
        --m_faultsLeft;
        m_hadFault = true;
    }
    if (m_coming && --m_coming->after == 0) {
        line.Inject(m_coming->fault, m_coming->times);
        m_faultsLeft = m_coming->times;
        m_coming.reset();
    }
    if (!reply || reply->command != command || !Simulation::ResponseCode::IsDone(reply->firstStatus) ||
        m_entries.empty())
        return;
    const SettingValues held = Held();
    for (const auto& [id, entry] : m_entries)
        if (std::ranges::count(Find(id).commands, command) && IsHeld(id, entry, held))
            m_confirmed.insert(id); // half a reply is enough
}

/// No command reads the polling address.
void OnlineSession::ForgetOutdated() {
    std::erase_if(m_outdated, [](ParameterId id) { return id != polling_address; });
}

// What must hold

/// Runs an apply, or the command of a wizard, to its end.
bool OnlineSession::Write(const std::function<bool()>& request) {
    SettingValues page = Page();
    std::erase_if(m_entries, [&](const auto& entry) { return !page.contains(entry.first); });
    m_confirmed.clear();
    m_hadFault = false;
    const bool wasInFactoryMode = state.offline;
    if (!request())
        return false;
    Settle();

    const SettingValues before = m_held;
    JudgeTransmitter(m_entries);
    for (const auto& [id, entry] : m_entries)
        JudgeEntry(id, entry, before);
    if (state.offline && !wasInFactoryMode && !IsTold("reset"))
        Fail("The transmitter was left in its factory mode, and the user was not told.", {});

    if (m_held[polling_address] != before.at(polling_address))
        m_outdated.insert(polling_address);
    for (const Setting& setting : Settings)
        for (const ParameterId id : m_confirmed)
            if (setting.commands.front() == Find(id).commands.front() &&
                IsSecondary(setting.id) == IsSecondary(id)) {
                m_touched.insert(setting.id);
                m_outdated.erase(setting.id);
            }
    std::erase_if(m_entries, [this](const auto& entry) { return !m_open || !ShowsEntry(entry.first); });
    errors.clear();
    dialogs.clear();
    return true;
}

void OnlineSession::JudgeEntry(ParameterId id, const Entry& entry, const SettingValues& before) {
    const bool isHeld = IsHeld(id, entry, m_held);
    const bool isDone = isHeld && (IsHeld(id, entry, before) || m_confirmed.contains(id));
    const std::string details =
        Label(id) + " " + entry.text + " was entered, the transmitter has " + TextOf(m_held, id);
    if (entry.isOwed && !isDone && !IsTold(Label(id)))
        Fail("An entry was not written or not confirmed, and the user was not told.", details);
    const bool isOutdated = std::ranges::any_of(m_outdated, [id](ParameterId other) {
        return other != polling_address && SettingOf(other) == SettingOf(id);
    });
    if (entry.isPending && !isHeld && !m_hadFault && !isOutdated && IsAcceptable(id))
        Fail("An entry was not written, although nothing stood against it.", details);
}

/// Nothing but these entries may have changed the transmitter since the last step.
void OnlineSession::JudgeTransmitter(const Entries& written) {
    const SettingValues before = std::exchange(m_held, Held());
    for (const auto& [id, value] : m_held) {
        if (!before.contains(id) || IsKept(id, before, m_held))
            continue;
        const auto entry = written.find(id);
        if (entry != written.end() && IsHeld(id, entry->second, m_held))
            continue;
        const ParameterId mode = SettingOf(id);
        const bool isUnit = id == primary_units || id == secondary_units;
        if (isUnit && IsLinear(before, mode) != IsLinear(m_held, mode))
            continue;
        Fail("The transmitter got a value that nobody chose.",
             Label(id) + " was " + TextOf(before, id) + " and is " + TextOf(m_held, id));
    }
}

void OnlineSession::JudgePages() {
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
    if (!m_outcome.failure.empty())
        return;
    m_outcome.failure = kind;
    m_outcome.details = details;
    std::set<std::string> told(errors.begin(), errors.end());
    told.insert(dialogs.begin(), dialogs.end());
    for (const std::string& text : told)
        m_outcome.details += "\n  told: " + text;
}

SettingValues OnlineSession::Held() {
    SettingValues values = HeldBy(state);
    // The transmitter takes these also in a mode that hides them.
    values[M1_Display] = {double(state.display & 0x80)};
    values[varPVUserSqrtValue] = {state.primary.cutoff};
    values[varSVUserSqrtValue] = {state.secondary.cutoff};
    return values;
}

bool OnlineSession::IsHeld(ParameterId id, const Entry& entry, const SettingValues& held) {
    if (!held.contains(id))
        return false;
    SettingValue value = entry.value;
    if (const auto unitId = Find(id).unit) {
        const Simulation::Unit& entered = UnitOf(entry.unit);
        const Simulation::Unit& unit = UnitOf(held.at(*unitId));
        if (entered.quantity != unit.quantity)
            return false;
        value.number = Convert(value.number, entered, unit);
    }
    return held.at(id) == value;
}

/// Whether the transmitter would take the entry.
bool OnlineSession::IsAcceptable(ParameterId id) const {
    const auto wanted = [this](ParameterId each) {
        const auto entry = m_entries.find(each);
        return entry == m_entries.end() ? m_held.at(each).number : entry->second.value.number;
    };
    if (state.writeProtected)
        return false;
    if (id == analog_alarm_code)
        return !state.IsMultidrop() && !m_entries.contains(polling_address);
    if (id == M1_Display)
        return state.settings.accessCodeA[0] == 0 && state.settings.accessCodeB[0] == 0;
    if (id != primary_lower_range_value && id != primary_upper_range_value)
        return true;
    using Simulation::Sensor;
    const auto [lowest, highest] =
        std::minmax({wanted(primary_lower_range_value), wanted(primary_upper_range_value)});
    const bool comesWithUnitAndMode =
        m_entries.contains(primary_units) && m_entries.contains(primary_output_transfer_function);
    return !comesWithUnitAndMode && lowest >= Sensor::LowerLimit && highest <= Sensor::UpperLimit &&
           highest - lowest >= Sensor::MinimumSpan;
}

/// What could not be read, or what the offline configuration keeps, is another matter.
bool OnlineSession::IsTold(std::string_view what) const {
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

std::string OnlineSession::Label(ParameterId id) const {
    return ToUtf8(Host::ValueOf(Describe(OnlineView, id), u"//@label"));
}
