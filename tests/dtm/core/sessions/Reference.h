// What the user has decided, and what must come of it.
#pragma once

#include "tests/support/SettingValues.h"

/// Plain bookkeeping beside the DTM. It learns what the user does and sees and what the transmitter holds,
/// never what the DTM makes of it. A value that `applied` or `shown` lacks is open: either outcome is right.
struct Reference {
    using ParameterId = Transmitter::ParameterId;

    /// The configuration: what is saved and compared.
    SettingValues applied;
    /// What the offline pages show: the configuration with the entries that are not applied.
    SettingValues shown;
    /// What the transmitter held when it was last looked at.
    SettingValues device;
    /// What it held when the DTM last read it.
    SettingValues lastRead;
    /// Settings that have changed in the transmitter since, other than by an online change.
    std::set<ParameterId> disturbed;
    /// Settings that an online change may have changed: the replies were lost. The configuration follows with
    /// the next reading, and is open until then.
    std::set<ParameterId> unconfirmed;
    SettingValues appliedBefore, shownBefore, lastReadBefore;
    /// The online control was opened, and the transmitter has yet to be read for it.
    bool opening = false;
    /// Nobody has decided anything yet.
    bool isBlank = true;
    /// Of a setting that the configuration has kept against an online change: the user must hear of one.
    std::vector<std::set<ParameterId>> owedMessages;
    /// The name that the frame has given the instance, as long as the tag stays what it was then.
    std::string name = {};
    SettingValue namedTag = {};
    /// Transfers that have been requested and have not ended, and what the user decides meanwhile.
    int transfers = 0;
    std::vector<void (Reference::*)()> waiting;
    /// How often the DTM had to decide something for the user.
    std::map<std::string, int> tally;

    /// The page shows the setting with the new entry.
    void EnterOffline(ParameterId id, const SettingValues& page);
    /// Apply, or the discard of a Cancel or close: at once, but from the request of a transfer until its end.
    void DecideOffline(void (Reference::*decision)());
    void ApplyOffline();
    void DiscardOffline();
    void SetParameter(ParameterId id, const SettingValues& page);

    /// A reading changes nothing in the transmitter, so it has found what was known of it.
    void DeviceWasRead();
    /// An apply, OK or wizard has ended.
    void ChangedOnline(const SettingValues& now, bool confirmed);
    void ChangedByAnother(const SettingValues& before, const SettingValues& now);
    /// By a transfer that has failed, or by online entries before it: nobody can tell.
    void ChangedSomehow(const SettingValues& now);

    /// The user has clicked on a transfer, and the offline pages stay as they are until its end.
    void TransferRequested(const SettingValues& page);
    /// After one of the next three.
    void TransferEnded();
    void Uploaded(const SettingValues& now);
    /// The transmitter holds what was shown.
    void Downloaded(const SettingValues& now);
    /// A part of the configuration may be in the transmitter.
    void DownloadFailed(const SettingValues& now);
    /// After the end of the program only the configuration is left.
    void Restart();

private:
    /// By what the device holds.
    void ReplaceConfiguration();
    void Follow(ParameterId setting, const SettingValues& now);
    void LeaveOpen(ParameterId setting);
};
