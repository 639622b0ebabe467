// An updater that only records when it runs: "changed" or "received".
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"

#include <string>
#include <vector>

class RecordingUpdater final : public CUpdaterBase {
public:
    RecordingUpdater(IVirtualMemory& dataSet, std::vector<std::string>& runs)
        : CUpdaterBase(dataSet, nullptr)
        , m_runs(runs) {}

    void AfterValueChanged() override { m_runs.emplace_back("changed"); }
    void AfterRawValueStored() override { m_runs.emplace_back("received"); }

private:
    std::vector<std::string>& m_runs;
};
