// Fits an output of the transmitter to its transfer function.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DtmSpecific/tables/Outputs.h"

/// Belongs to the parameter that holds the transfer function. Decides which units, factor and offset apply,
/// and how the range may be set.
class CTransferFunctionUpdater final : public CUpdaterBase {
public:
    /// The output is a constant of the program.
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
