#include "tests/dtm/core/sessions/Reference.h"

#include <algorithm>

using Transmitter::ParameterId;

namespace {

std::set<ParameterId> SettingsOf(const std::set<ParameterId>& ids) {
    std::set<ParameterId> settings;
    std::ranges::transform(ids, std::inserter(settings, settings.end()), SettingOf);
    return settings;
}

std::set<ParameterId> DifferencesIn(ParameterId setting, const SettingValues& one,
                                    const SettingValues& other) {
    std::set<ParameterId> ids = FindDifferences(one, other);
    std::erase_if(ids, [setting](ParameterId id) { return SettingOf(id) != setting; });
    return ids;
}

/// No download writes them, so they are nobody's preparation.
bool AlwaysFollows(ParameterId setting) {
    return setting == Transmitter::final_assembly_number || setting == Transmitter::polling_address;
}

void Forget(SettingValues& values, ParameterId setting) {
    std::erase_if(values, [setting](const auto& value) { return SettingOf(value.first) == setting; });
}

void Take(SettingValues& values, const SettingValues& from, ParameterId setting) {
    Forget(values, setting);
    std::ranges::copy_if(from, std::inserter(values, values.end()),
                         [setting](const auto& value) { return SettingOf(value.first) == setting; });
}

} // namespace

void Reference::EnterOffline(ParameterId id, const SettingValues& page) {
    const ParameterId setting = SettingOf(id);
    opening = false;
    if (unconfirmed.contains(setting) && !page.at(id).isEntry) { // it may yet follow the online change
        Forget(appliedBefore, setting);
        Forget(shownBefore, setting);
        return LeaveOpen(setting);
    }
    unconfirmed.erase(setting);
    Take(shown, page, setting);
}

void Reference::DecideOffline(void (Reference::*decision)()) {
    if (transfers > 0)
        waiting.push_back(decision);
    else
        (this->*decision)();
}

void Reference::ApplyOffline() {
    const std::set<ParameterId> changed = FindDifferences(applied, shown);
    if (!changed.empty())
        opening = isBlank = false;
    if (changed.contains(Transmitter::tag))
        name.clear(); // the new tag becomes the name
    applied = shown;
    appliedBefore = shownBefore;
}

void Reference::DiscardOffline() {
    shown = applied;
    // Whether the online change meets these entries or comes after them is open.
    for (const ParameterId setting : SettingsOf(FindDifferences(appliedBefore, shownBefore)))
        Forget(appliedBefore, setting);
}

void Reference::SetParameter(ParameterId id, const SettingValues& page) {
    opening = isBlank = false;
    unconfirmed.erase(SettingOf(id));
    if (!applied.contains(id) || FindDifferences(applied, shown).contains(id))
        Forget(applied, SettingOf(id)); // whether the entry gives way is open
    else
        applied[id] = page.at(id);
    shown[id] = page.at(id);
}

void Reference::DeviceWasRead() {
    if (std::exchange(opening, false)) {
        ++tally["replaced by an opening"];
        ReplaceConfiguration();
        name.clear();
    } else if (transfers == 0) {
        unconfirmed.erase(Transmitter::polling_address); // no command reads it
        for (const ParameterId setting : std::exchange(unconfirmed, {})) {
            Take(applied, appliedBefore, setting);
            Take(shown, shownBefore, setting);
            Take(lastRead, lastReadBefore, setting);
            const size_t owed = owedMessages.size();
            Follow(setting, device);
            owedMessages.resize(owed); // the user may have heard of it at the change
            ++tally["settled by the reading after lost replies"];
        }
    }
    lastRead = device;
    disturbed.clear();
}

void Reference::ReplaceConfiguration() {
    const auto address = shown.find(Transmitter::polling_address);
    const bool isAddressKnown = address != shown.end() && address->second == device.at(address->first);
    applied = shown = device;
    isBlank = false;
    unconfirmed.clear();
    if (!isAddressKnown)
        LeaveOpen(Transmitter::polling_address); // no command reads it
}

void Reference::ChangedOnline(const SettingValues& now, bool confirmed) {
    for (const ParameterId setting : SettingsOf(FindDifferences(device, now))) {
        if (confirmed) {
            Follow(setting, now);
            Take(lastRead, now, setting);
            continue;
        }
        if (unconfirmed.insert(setting).second) {
            Take(appliedBefore, applied, setting);
            Take(shownBefore, shown, setting);
            Take(lastReadBefore, lastRead, setting);
            Forget(lastRead, setting);
        }
        LeaveOpen(setting);
    }
    // No command reads it, but the apply may have written what the transmitter held already.
    if (FindDifferences(shown, now).contains(Transmitter::polling_address))
        LeaveOpen(Transmitter::polling_address);
    // The display setting has come into sight with a pressure, and was not compared before.
    if (!device.contains(Transmitter::M1_Display))
        LeaveOpen(Transmitter::M1_Display);
    device = now;
}

void Reference::Follow(ParameterId setting, const SettingValues& now) {
    const auto agree = [setting](const SettingValues& one, const SettingValues& other) {
        return DifferencesIn(setting, one, other).empty();
    };
    const bool isOpen = !applied.contains(setting) || !shown.contains(setting) || !lastRead.contains(setting);
    // Whether the DTM has noticed a change by another is open too.
    if (!AlwaysFollows(setting) && (isOpen || disturbed.contains(setting)))
        return LeaveOpen(setting);
    if (AlwaysFollows(setting) || (agree(applied, lastRead) && agree(shown, lastRead))) {
        Take(applied, now, setting);
        Take(shown, now, setting);
        isBlank = false;
        ++tally["changed online"];
    } else if (!agree(shown, now)) {
        ++tally["kept against an online change"];
        std::set<ParameterId> kept = DifferencesIn(setting, shown, now);
        kept.merge(DifferencesIn(setting, applied, now));
        if (kept.contains(Transmitter::primary_lower_range_value) ||
            kept.contains(Transmitter::primary_upper_range_value))
            kept.insert(Transmitter::varPVRangeUnits); // the same numbers may stand in another unit
        owedMessages.push_back(kept);
    } else if (!agree(applied, now)) {
        Forget(applied, setting); // the entry and the transmitter agree by chance
    }
}

void Reference::LeaveOpen(ParameterId setting) {
    Forget(applied, setting);
    Forget(shown, setting);
}

void Reference::ChangedByAnother(const SettingValues& before, const SettingValues& now) {
    const std::set<ParameterId> changed = FindDifferences(before, now);
    disturbed.merge(SettingsOf(changed));
    for (const ParameterId id : changed)
        device[id] = now.at(id);
}

void Reference::ChangedSomehow(const SettingValues& now) {
    for (const ParameterId setting : SettingsOf(FindDifferences(device, now))) {
        LeaveOpen(setting);
        unconfirmed.insert(setting); // and open again after the next reading
        Forget(appliedBefore, setting);
    }
    ChangedByAnother(SettingValues(device), now);
    device = now;
}

void Reference::TransferRequested(const SettingValues& page) {
    ++transfers;
    opening = false;
    name.clear(); // each tag that the device sends becomes the name
    shown.insert(page.begin(), page.end());
}

void Reference::TransferEnded() {
    --transfers;
    for (const auto decision : std::exchange(waiting, {}))
        (this->*decision)();
}

void Reference::Uploaded(const SettingValues& now) {
    device = now;
    opening = false;
    ReplaceConfiguration();
    DeviceWasRead();
}

void Reference::Downloaded(const SettingValues& now) {
    device = now;
    ApplyOffline();
    unconfirmed.clear();
    DeviceWasRead();
}

void Reference::DownloadFailed(const SettingValues& now) {
    // Whether the entries that it took along are applied is open.
    for (const ParameterId setting : SettingsOf(FindDifferences(applied, shown)))
        Forget(applied, setting);
    std::ranges::for_each(unconfirmed, [this](ParameterId setting) { LeaveOpen(setting); });
    ChangedByAnother(SettingValues(device), now);
    device = now;
}

void Reference::Restart() {
    DiscardOffline();
    unconfirmed.clear();
    waiting.clear();
    opening = false;
    transfers = 0;
}
