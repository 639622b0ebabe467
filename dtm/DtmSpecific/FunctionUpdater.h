// An updater that is one plain function.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"

// Adapts a plain function to the updater interface: the three overrides report their occasion to
// Run, which calls the function with the data set if the trigger fits.
class CFunctionUpdater final : public CUpdaterBase {
public:
    using Function = void (*)(IVirtualMemory& dataSet);

    /// When the function runs. Always includes refreshes.
    enum class Trigger { Always, OnEdit, OnReceive };

    CFunctionUpdater(IVirtualMemory& dataSet, Function function, Trigger trigger)
        : CUpdaterBase(dataSet, nullptr)
        , m_function(function)
        , m_trigger(trigger) {}

    void AfterValueChanged() override { Run(Trigger::OnEdit); }
    void AfterRawValueStored() override { Run(Trigger::OnReceive); }
    void Refresh() override { Run(Trigger::Always); }

private:
    void Run(Trigger occasion) {
        // Refresh passes Always, which equals neither OnEdit nor OnReceive, so functions with
        // those triggers do not run on a refresh.
        if (m_trigger == Trigger::Always || m_trigger == occasion)
            m_function(DataSet());
    }

    Function m_function;
    Trigger m_trigger;
};
