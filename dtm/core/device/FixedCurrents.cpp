#include "dtm/core/device/FixedCurrents.h"

#include "dtm/DeviceModel/exchange/CommunicationService.h"
#include "dtm/DeviceModel/exchange/IHARTCommunication.h"
#include "dtm/DeviceModel/exchange/IIdentificationService.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/core/CoreContext.h"
#include "dtm/fdtbase/SilentErrors.h"

#include <utility>

HartStatus CFixedCurrents::Follow(bool releases, const std::function<HartStatus()>& exchange) {
    const uint32_t device = DeviceAtLine();
    // This comes first, because a lost reply ends the exchange with an exception.
    const bool isNew = m_fixed.insert_or_assign(device, false).second;
    m_heldByPages = device;
    const HartStatus status = exchange();
    const bool isRefused = !status.IsSuccess() && !status.IsCommunicationError();
    if (releases ? status.IsSuccess() : isNew && isRefused) {
        m_fixed.erase(device);
        m_heldByPages.reset();
    }
    return status;
}

bool CFixedCurrents::SettleRelease() {
    if (!m_heldByPages || (m_heldByPages == DeviceAtLine() && m_fixed.contains(*m_heldByPages)))
        return false;
    m_heldByPages.reset();
    Warn();
    return true;
}

void CFixedCurrents::OnReleaseFailed() {
    m_fixed.try_emplace(DeviceAtLine(), false);
    Warn();
}

void CFixedCurrents::ReleaseBeforeClose() {
    if (m_fixed.empty())
        return;
    // After a lost line another device may answer. On the same line a busy one is still the last known.
    if (m_context.Identification().Identify() != DeviceIdentity::Other &&
        m_context.Status().GetCurrentState() == DTMState::Online)
        Release();
    Warn();
}

void CFixedCurrents::ReleaseAfterConnect() {
    const auto fixed = m_fixed.find(DeviceAtLine());
    if (fixed == m_fixed.end())
        return;
    fixed->second = false; // the user relies on this release
    Release();
    Warn();
}

uint32_t CFixedCurrents::DeviceAtLine() const { return m_context.Identification().GetDeviceId(); }

void CFixedCurrents::Release() {
    const uint32_t device = DeviceAtLine();
    if (!m_fixed.contains(device))
        return;
    CommunicationRequest release(CommunicationRequest::Type::ExecuteCommand, 0);
    release.commandIdentifier = u"<CommandIdentifier commandNumber='40' commandTransaction='0' />";
    release.requestData = u"00000000";
    const CSilentErrors silence(true);
    auto& communication = dynamic_cast<IHARTCommunication&>(m_context.Communication());
    communication.SuppressResponseCodeAnalysis(
        true); // a page would take the reply for that of its own command
    const CBaseException error =
        KeepError([&] { m_context.Communication().HandleCommunicationRequest(&release); });
    communication.SuppressResponseCodeAnalysis(false);
    if (!error.IsSet() && communication.GetLastStatus().IsSuccess())
        m_fixed.erase(device);
}

void CFixedCurrents::Warn() {
    bool isNews = false;
    for (auto& [device, isTold] : m_fixed)
        isNews |= !std::exchange(isTold, true);
    if (isNews)
        m_context.SignalError(u"LOOP_NOT_RELEASED");
}
