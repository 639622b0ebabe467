#include "dtm/fdtbase/DTMBaseImpl.h"

#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "platform/threads/Messages.h"

#include <mutex>

namespace {
std::mutex instancesLock;
/// The DTMs of the process that are initialised and not yet terminated; guarded by instancesLock.
uint32_t instances = 0;
} // namespace

CDTMBaseImpl::CDTMBaseImpl(IDTMBaseCallback& callback, std::shared_ptr<CMessageDecoupler> decoupler)
    : m_callback(callback)
    , m_log(callback)
    , m_frameThread(GetCurrentThreadId())
    , m_decoupler(std::move(decoupler))
    , m_status(*this, callback)
    , m_containerServices(m_frame, m_status, m_decoupler, m_log)
    , m_persistence(m_status, *this, m_containerServices, callback, m_deviceType)
    , m_channels(m_log)
    , m_onlineStateObserver(m_status.GetStateMachine().GetTracker(), m_containerServices, m_status,
                            m_userInterfaces, m_log) {}

CDTMBaseImpl::~CDTMBaseImpl() { m_log.Trace(); }

void CDTMBaseImpl::Initialize(std::u16string_view moduleFolder, IUnknown* dtmObject) {
    {
        const std::lock_guard lock(instancesLock);
        ++instances;
    }
    m_dtmObject = std::make_shared<ComPtr<IUnknown>>(dtmObject);
    m_linkedDTMs.SetContainerServices(&m_containerServices);
    m_channels.Initialize({m_dtmObject, this}, moduleFolder);
    m_parameterDocument.Initialize(this);
    m_functions.Init(*this, m_callback);
    m_userInterfaces.Initialize({m_dtmObject, &m_containerServices}, *this, m_decoupler);
    m_onlineStateObserver.Initialize();
}

void CDTMBaseImpl::Terminate() {
    m_log.Trace();
    m_onlineStateObserver.Terminate();
    m_frame.SetContainer({});
    m_frame.SetCommunication({});
    m_status.GetStateMachine().GetTracker().RemoveAll();
    m_persistence.UnregisterAll();
    m_userInterfaces.ReleaseControls();
    m_channels.Terminate();
    m_dtmObject.reset();

    if (!CContainerServices::AreOtherDTMsReleased())
        m_log.Warning(u"Imbalance between GetDTMForSystemTag and ReleaseDTMForSystemTag detected!");

    std::unique_lock lock(instancesLock);
    if (instances == 0) {
        lock.unlock();
        m_log.Warning(u"Imbalance between Initialize and Terminate detected!");
    } else if (--instances == 0) {
        GetXMLLoader().Reset();
        GetLanguageSupport().Clear();
    }
}
