#include "dtm/fdtbase/UserInfo.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

void CUserInfo::LoadFromXML(std::u16string_view text) {
    PassOnErrors([&] {
        const auto document = GetXMLLoader().LoadFromString(text, Validation::On);
        GetXMLLoader().CheckNamespace(document, u"x-schema:FDTUserInformationSchema.xml");
        const User user{.level = StringToUserLevel(CXMLUtilities::GetNodeValue(document, u"//@userLevel")),
                        .administrator = CXMLUtilities::GetNodeValue(document, u"//@administrator") == u"1",
                        .oemService = CXMLUtilities::GetNodeValue(document, u"//@oemService") == u"1"};
        const CAutoLock lock(m_lock);
        m_user = user;
    });
}

UserLevel CUserInfo::GetUserLevel() const {
    const CAutoLock lock(m_lock);
    return m_user ? m_user->level : UserLevel::Observer;
}

bool CUserInfo::IsAdministrator() const { return KnownUser().administrator; }

bool CUserInfo::IsOEMService() const { return KnownUser().oemService; }

CUserInfo::User CUserInfo::KnownUser(const std::source_location& place) const {
    const CAutoLock lock(m_lock);
    if (!m_user)
        throw CBaseException(ErrorCode::NotInitialized, {}, place);
    return *m_user;
}
