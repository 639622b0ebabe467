#include "dtm/DeviceModel/description/service/UIService.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/IDTMNotification.h"

CUIService::CUIService(const CUIServiceEnvironment& environment, std::u16string_view layoutFile)
    : CUIServiceBase(environment) {
    const CBaseException error = KeepError([&] { m_layoutBuilder.emplace().Load(layoutFile); });
    if (!error.IsSet())
        return;
    LogServiceError(error.GetMessage());
    environment.notification.SignalError(u"Error Loading UI Description! DTM's User Interfaces won't work!");
    DiscardBuilders();
    m_layoutBuilder.reset();
}

std::u16string CUIService::GetLayoutDescription(const UserRights&, std::u16string_view progId,
                                                int32_t dataSetId) {
    if (!m_layoutBuilder) {
        LogServiceError(u"Error in CUIService::GetLayoutDescription - there is no layout builder available");
        return std::u16string(EmptyLayoutDescription);
    }
    const CDataSetLock lock(Environment().parameters.GetDataSet(dataSetId));
    return m_layoutBuilder->GetLayoutDescription(progId);
}

std::u16string CUIService::GetLayoutDescriptionEx(const UserRights&, std::u16string_view, int32_t, int32_t) {
    return std::u16string(EmptyLayoutDescription);
}
