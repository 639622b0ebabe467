#include "dtm/core/CoreContext.h"

#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/exchange/CommunicationService.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/documents/UIManager.h"
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/UserInfo.h"

IDTMNotification& CCoreContext::Frame() const { return m_base.GetNotification(); }
IDTMStatus& CCoreContext::Status() const { return m_base.GetDTMStatus(); }
CPersistenceManager& CCoreContext::Persistence() const { return m_base.GetPersistenceManager(); }

UserRights CCoreContext::User() const {
    const CUserInfo& user = m_base.GetUserInfo();
    return {.level = user.GetUserLevel(),
            .administrator = user.IsAdministrator(),
            .oemService = user.IsOEMService()};
}

void CCoreContext::NotifyAll(NotificationKind kind, std::u16string_view text) const {
    m_base.GetUIManager().NotifyAll(kind, text);
}

void CCoreContext::SignalError(std::u16string_view textKey) const {
    Frame().SignalError(GetLanguageSupport().GetText(textKey));
}

IVirtualMemory& CCoreContext::DataSet(int32_t id) const { return Model().GetParameters().GetDataSet(id); }
IVirtualMemory& CCoreContext::Offline() const { return DataSet(OfflineDataSet); }
IVirtualMemory& CCoreContext::Online() const { return DataSet(OnlineDataSet); }

CCommunicationService& CCoreContext::Communication() const {
    return Require(dynamic_cast<CCommunicationService*>(Model().GetCommunicationService()));
}

ICommunicationOptimizer& CCoreContext::Optimizer() const {
    return Require(Communication().GetCommunicationOptimizer());
}
