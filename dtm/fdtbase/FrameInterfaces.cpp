#include "dtm/fdtbase/FrameInterfaces.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/XMLLoader.h"

void CFrameInterfaces::SetContainer(const ComPtr<IFdtContainer>& container) {
    m_events.Revoke();
    m_events2.Revoke();
    m_container.Revoke();
    m_scanResultEvents.Revoke();
    m_auditTrailEvents.Revoke();
    if (!container)
        return;

    m_scanResultEvents.Set(container.As<IDtmScanResultEvents>());
    m_events.Set(container.As<IDtmEvents>());
    m_events2.Set(container.As<IDtmEvents2>());
    m_auditTrailEvents.Set(container.As<IDtmAuditTrailEvents>());
    m_container.Set(container);

    Bstr path;
    const bool answered = SUCCEEDED(container->GetXMLSchemaPath(path.Out()));
    if (answered)
        m_schemaPath = path.View();
    if (!answered || m_schemaPath.empty())
        throw CBaseException(ErrorCode::NoSchemaPath);
    GetXMLLoader().AddSchemas(m_schemaPath);
}
