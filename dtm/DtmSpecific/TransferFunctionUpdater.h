// Adapts an output of the transmitter, PV or SV, to its transfer function.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

/// Attached to the transfer function. It decides which units are offered, whether the factor or the offset is
/// visible, and the limits of the range values.
class CTransferFunctionUpdater final : public CUpdaterBase {
public:
    /// `output` must have static lifetime.
    CTransferFunctionUpdater(IVirtualMemory& dataSet, const Transmitter::OutputRow& output)
        : CUpdaterBase(dataSet, nullptr)
        , m_output(output) {}

    void AfterValueChanged() override;
    void AfterRawValueStored() override { Update(); }
    void Refresh() override { Update(); }

private:
    void Update();
    void OfferUnits();
    void LimitRange();
    bool IsLinear() const;

    const Transmitter::OutputRow& m_output;
};
