#include "dtm/DeviceModel/commands/CommandData.h"

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "platform/fdt/NotificationKind.h"

CPrimitiveParameter& FindItemParameter(const CTransactionItem& item, const IVirtualMemory& dataSet) {
    if (item.GetKind() == CTransactionItem::Kind::Parameter)
        return dataSet.GetPrimitiveParameter(item.GetId());

    CParameterBase* found = ResolveIndexedParameter(item.GetId(), dataSet, item.GetPath());
    if (!found || found->GetParameterType() != ParameterKind::Primitive)
        throw CBaseException(ErrorCode::UnknownParameter);
    return static_cast<CPrimitiveParameter&>(*found);
}

void RequireParameters(std::span<const CTransactionItem> items, const IVirtualMemory& dataSet) {
    for (const CTransactionItem& item : items) {
        if (item.GetKind() == CTransactionItem::Kind::Parameter)
            dataSet.GetPrimitiveParameter(item.GetId());
        else if (item.GetKind() == CTransactionItem::Kind::IndexedElement &&
                 !dataSet.GetParameter(item.GetId()))
            throw CBaseException(ErrorCode::UnknownParameter);
    }
}

void MarkUnavailable(CPrimitiveParameter& parameter, const IVirtualMemory& dataSet) {
    parameter.SetAvailable(false);
    dataSet.Notify(ParameterReceived, CConversions::uint_to_string(parameter.GetParameterId()));
}
