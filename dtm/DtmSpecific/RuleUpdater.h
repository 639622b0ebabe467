// An updater that does one thing when its value changes.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"

class CRuleUpdater final : public CUpdaterBase {
public:
    using Rule = void (*)(IVirtualMemory& dataSet);

    enum class Runs { Always, AfterEdits };

    CRuleUpdater(IVirtualMemory& dataSet, Rule rule, Runs runs = Runs::Always)
        : CUpdaterBase(dataSet, nullptr)
        , m_rule(rule)
        , m_runs(runs) {}

    void AfterValueChanged() override { m_rule(DataSet()); }
    void AfterRawValueStored() override {
        if (m_runs == Runs::Always)
            m_rule(DataSet());
    }

private:
    Rule m_rule;
    Runs m_runs;
};
