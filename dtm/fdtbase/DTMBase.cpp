// Start-up, termination and the services of the base. The FDT methods are in the folder `calls`.
#include "dtm/fdtbase/DTMBase.h"

#include "dtm/base/LanguageSupport.h"
#include "dtm/base/threading/MessageDecoupler.h"
#include "dtm/fdtbase/DTMBaseImpl.h"

#include <utility>

namespace {
constexpr char16_t English[] = u"1033";
} // namespace

CDTMBase::CDTMBase() = default;

CDTMBase::~CDTMBase() {
    CDTMLog(*this).Trace();
    if (m_initialized)
        CDTMBase::Terminate();
    if (m_decoupler)
        m_decoupler->Abandon();
}

bool CDTMBase::Initialize(std::u16string_view moduleFolder, IUnknown* dtmObject) {
    m_decoupler = std::make_shared<CMessageDecoupler>();
    m_decoupler->Create(*this);

    const CDTMLog log(*this);
    m_initialized = log.Guard([&] {
        Callback_ConfigureLogging();
        m_impl = std::make_unique<CDTMBaseImpl>(*this, m_decoupler);
        m_impl->Initialize(moduleFolder, dtmObject);
        return true;
    });
    if (m_initialized) {
        m_keptObject = dtmObject;
        log.Guard([&] { LoadInitialLanguage(); });
    } else {
        m_decoupler->Abandon();
        if (const auto failed = std::move(m_impl))
            log.Guard([&] { failed->Terminate(); });
    }
    log.Trace();
    return m_initialized;
}

void CDTMBase::LoadInitialLanguage() {
    // All DTMs of the process share one set of texts: a new one must not switch the others back to English.
    m_processLanguage = GetLanguageSupport().GetLCID();
    if (m_processLanguage.empty())
        ChangeLanguage(English);
    else
        m_impl->GetDTMStatus().SetLanguage(m_processLanguage);
}

void CDTMBase::ChangeLanguage(const std::u16string& language) {
    Callback_SetLanguage(language);
    m_impl->GetDTMStatus().SetLanguage(language);
    m_processLanguage = GetLanguageSupport().GetLCID();
}

void CDTMBase::Terminate() {
    const CDTMLog log(*this);
    log.Trace();
    if (!m_initialized.exchange(false))
        return;
    log.Guard([&] { m_impl->Terminate(); });
    // The end of the window releases the COM object. After PrepareToRelease the window is gone already.
    m_decoupler->PostClose();
}

void CDTMBase::AsynchronousReleaseDTM() {
    const CDTMLog log(*this);
    log.Trace();
    const ComPtr<IUnknown> kept = std::move(m_keptObject); // may be the last reference to this object
    if (m_initialized) {
        m_impl->SignalPreparedToRelease();
        Terminate();
    }
}

void CDTMBase::OnDecoupledMessage(std::u16string invokeId) {
    GetContainerServices().CloseActiveXRequest(invokeId, Decoupled::No);
}

void CDTMBase::RequireInitialized(const Place& place) const {
    if (!m_initialized)
        throw CBaseException(ErrorCode::NotInitialized, {}, place);
}

CDTMBaseImpl& CDTMBase::Impl(const Place& place) {
    RequireInitialized(place);
    return *m_impl;
}

CDTMBaseImpl& CDTMBase::Admit(DTMCondition condition) {
    CDTMBaseImpl& impl = Impl();
    impl.GetDTMStatus().VerifyCondition(condition);
    return impl;
}

void CDTMBase::SetFdtVersion(FdtVersion version) { Impl().GetDTMStatus().SetFdtVersion(version); }

IDTMBase& CDTMBase::GetDTMBase() { return Impl(); }
IDTMNotification& CDTMBase::GetNotification() { return Impl(); }
IDTMStatus& CDTMBase::GetDTMStatus() { return Impl().GetDTMStatus(); }
IContainerServices& CDTMBase::GetContainerServices() { return Impl().GetContainerServices(); }
IFdtInterfaceAccess& CDTMBase::GetFdtInterfaceAccess() { return Impl().GetFrameInterfaces(); }
IChannelAdministration& CDTMBase::GetChannelAdministration() { return Impl().GetChannelAdministration(); }
CUIManager& CDTMBase::GetUIManager() { return Impl().GetUIManager(); }
CFunctionManagerImpl& CDTMBase::GetFunctionManager() { return Impl().GetFunctionManager(); }
CPersistenceManager& CDTMBase::GetPersistenceManager() { return Impl().GetPersistenceManager(); }
CDTMStateMachine& CDTMBase::GetStateMachine() { return Impl().GetDTMStatus().GetStateMachine(); }
CDeviceType& CDTMBase::GetDeviceType() { return Impl().GetDeviceType(); }
CUserInfo& CDTMBase::GetUserInfo() { return Impl().GetUserInfo(); }
