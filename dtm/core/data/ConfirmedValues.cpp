#include "dtm/core/data/ConfirmedValues.h"

#include "dtm/DeviceModel/commands/CommandData.h"
#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/DeviceModel/commands/HARTTransaction.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"

#include <algorithm>

CConfirmedValues CConfirmedValues::AsApplied(const IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    CConfirmedValues confirmed;
    confirmed.m_values = dataSet.GetBuffer(IVirtualMemory::Buffer::Main);
    return confirmed;
}

CConfirmedValues CConfirmedValues::ApplyingEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    std::vector<int32_t> entered = dataSet.GetEditedParameterIds();
    ApplyEdits(dataSet);
    CConfirmedValues confirmed = AsApplied(dataSet);
    confirmed.m_entered = std::move(entered);
    return confirmed;
}

bool CConfirmedValues::Restore(const CHARTTransaction& transaction, const CCommandSelector& commands,
                               IVirtualMemory& dataSet) const {
    const CDataSetLock lock(dataSet);
    std::vector<const CPrimitiveParameter*> replaced;
    for (const CTransactionItem& item : transaction.GetRequestItems()) {
        if (item.GetKind() == CTransactionItem::Kind::Constant)
            continue;
        const CPrimitiveParameter& parameter = FindItemParameter(item, dataSet);
        if (parameter.GetValueWrapper().IsEqualToBuffer(m_values))
            continue;
        const int32_t id = parameter.GetParameterId();
        if (commands.HasReadCommand(id) && std::ranges::find(m_entered, id) == m_entered.end())
            return false;
        replaced.push_back(&parameter);
    }
    for (const CPrimitiveParameter* parameter : replaced)
        dataSet.SetRawValue(parameter->GetParameterId(),
                            &m_values.Bytes()[parameter->GetValueWrapper().GetOffset()]);
    return true;
}
