// Decides what a download writes to the connected transmitter.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

#include <vector>

class IVirtualMemory;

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
    /// Whether this model does not take the parameter with the chosen transfer functions.
    bool IsSkipped(ParameterId id) const;

    /// Call it right after reading the parameter: whether the transmitter sent the user's value, in the
    /// user's unit.
    bool MatchesDevice(ParameterId id) const;
    /// Puts the user's visible units, factors and offsets back into the data set.
    void RestoreOutputs() const;
    void Restore(ParameterId id) const;

private:
    const uint8_t* UserValue(ParameterId id) const;
    bool HasUserValue(ParameterId id) const;
    bool IsFlow(const Transmitter::OutputRow& output) const;
    bool HasFlow() const;

    IVirtualMemory& m_offline;
    CBinaryBuffer m_userValues;
};
