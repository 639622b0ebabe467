// Decides what a download writes to the connected transmitter.
#pragma once

#include "dtm/DtmSpecific/SettingValues.h"

#include <vector>

/// Made for one download, after the model code and the revision were read. It remembers the user's values,
/// because replies during the download replace them in the data set with the transmitter's. Every method
/// takes the data-set lock.
class CDownloadPlan {
public:
    using ParameterId = Transmitter::ParameterId;

    explicit CDownloadPlan(IVirtualMemory& offline);

    /// The units and transfer functions whose codes the connected revision does not know.
    std::vector<ParameterId> FindUnsupportedCodes() const;
    /// True when the model decides what is written, and its code could not be read.
    bool LacksModelCode() const;
    /// Whether the transmitter would refuse the parameter, because of its model, or because the
    /// configuration has no number for it, or says "not used" for it or its unit.
    bool IsSkipped(ParameterId id) const;

    /// Whether the data set has the user's value, in the user's unit, after the transmitter has told its own.
    /// True for a parameter that the chosen transfer functions hide.
    bool MatchesDevice(ParameterId id) const;
    /// Puts the user's visible values back into the data set. A hidden factor or offset travels with the
    /// visible one in command 128; it keeps the transmitter's value.
    void RestoreVisible() const;
    /// Leaves the configuration as it was.
    void RestoreAll() const;

private:
    uint8_t UserCode(ParameterId id) const { return m_user.Get(id)[0]; }
    bool HasValue(ParameterId id) const;
    bool IsFlow(const Transmitter::OutputRow& output) const;
    bool HasFlow() const;
    void Restore(ParameterId id) const;

    IVirtualMemory& m_offline;
    const CSettingValues m_user;
};
