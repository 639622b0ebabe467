#include "dtm/DeviceModel/exchange/AutoHARTAccessRelease.h"

#include "dtm/base/CatchOrder.h"

CAutoHARTAccessRelease::CAutoHARTAccessRelease(IHartAccessSynchron& access, uint32_t milliseconds)
    : m_access(access) {
    if (!m_access.ObtainOwnership(milliseconds))
        throw CBaseException::WithMessage(u"Timeout on Device Access object occured.");
}

CAutoHARTAccessRelease::~CAutoHARTAccessRelease() {
    LogErrors([this] { m_access.ReleaseOwnership(); });
}

std::u16string ExchangeOwned(IHartAccessSynchron& access, uint32_t ownershipTimeout, uint8_t command,
                             std::u16string_view request, HartStatus& status) {
    const CAutoHARTAccessRelease ownership(access, ownershipTimeout);
    if (!access.IsConnected())
        access.Reconnect();
    status = {};
    return access.DataExchange(command, request, status);
}
