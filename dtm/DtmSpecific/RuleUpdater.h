// An updater that does the same whether its value was changed or received.
#pragma once

#include "dtm/DeviceModel/UpdaterBase.h"

class CRuleUpdater final : public CUpdaterBase {
public:
    using Rule = void (*)(IVirtualMemory& dataSet);

    CRuleUpdater(IVirtualMemory& dataSet, Rule rule)
        : CUpdaterBase(dataSet, nullptr)
        , m_rule(rule) {}

    void AfterValueChanged() override { m_rule(DataSet()); }
    void AfterRawValueStored() override { m_rule(DataSet()); }

private:
    Rule m_rule;
};
