#include "dtm/fdtbase/OnlineStateObserver.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMStatus.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/IContainerServices.h"
#include "dtm/fdtbase/DTMInfo.h"
#include "dtm/fdtbase/StateTracker.h"
#include "platform/fdt/IDtmEvents.h"
#include "platform/fdt/IDtmEvents2.h"

#include <utility>

using enum DTMState;

namespace {
constexpr std::u16string_view TransitionTemplate =
    u"<FDT xmlns='x-schema:DTMStateSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' >\t"
    u"<DtmStateTransition>\t\t<PreviousState fdt:dtmStateMachine='' />\t\t"
    u"<CurrentState fdt:dtmStateMachine='' /></DtmStateTransition></FDT>";
} // namespace

COnlineStateObserver::COnlineStateObserver(CStateTracker& tracker, IContainerServices& container,
                                           const IDTMStatus& status, IUIManager& userInterfaces, CDTMLog log)
    : m_tracker(tracker)
    , m_container(container)
    , m_status(status)
    , m_userInterfaces(userInterfaces)
    , m_log(log) {}

void COnlineStateObserver::Initialize() {
    for (const DTMState state : {Online, CommunicationSet, GoingOffline, GoingOnline, Configured})
        m_registrations.push_back(m_tracker.RegisterStateObserver(state, this));
}

void COnlineStateObserver::Terminate() {
    for (const uint32_t id : std::exchange(m_registrations, {}))
        m_tracker.Unregister(id);
}

void COnlineStateObserver::OnStateChanged(DTMState previous, DTMState current, std::u16string_view reason) {
    if (previous != Configured && current != Configured) {
        if (m_status.GetFdtVersion() >= FdtVersion::Fdt_1_2_1)
            UseIDtmEvents2(previous, current, reason);
        else
            UseIDtmEvents(previous, current);
    }
    // An attempt to connect that fails leaves a lost connection lost.
    const bool lost = current == CommunicationSet && (!reason.empty() || previous == GoingOnline);
    NotifyDTMInfo(m_userInterfaces, u"state", lost ? u"Aborted" : StateToString(current));
}

void COnlineStateObserver::UseIDtmEvents(DTMState previous, DTMState current) {
    const bool connected = previous == GoingOnline && current == Online;
    const bool disconnected = (previous == GoingOffline || previous == Online) && current == CommunicationSet;
    if (!connected && !disconnected)
        return;
    m_log.Guard([&] {
        HRESULT result = E_FAIL;
        if (const auto events = m_container.GetFdtContainer().As<IDtmEvents>())
            result = events->OnOnlineStateChanged(Bstr(m_status.GetSystemTag()).Get(),
                                                  CConversions::bool_to_VARIANT_BOOL(connected));
        m_log.CheckFrameCall(result, u"Failed!");
    });
}

void COnlineStateObserver::UseIDtmEvents2(DTMState previous, DTMState current, std::u16string_view reason) {
    m_log.Guard([&] {
        HRESULT result = E_FAIL;
        if (const auto events = m_container.GetFdtContainer().As<IDtmEvents2>())
            result =
                events->OnDtmStateTransition(Bstr(m_status.GetSystemTag()).Get(),
                                             Bstr(MakeTransitionDocument(previous, current, reason)).Get());
        m_log.CheckFrameCall(result, u"Failed!");
    });
}

std::u16string COnlineStateObserver::MakeTransitionDocument(DTMState previous, DTMState current,
                                                            std::u16string_view reason) const {
    const auto document = GetXMLLoader().LoadFromString(TransitionTemplate);
    if (!reason.empty())
        m_log.Guard([&] {
            if (const auto error =
                    GetXMLLoader().LoadFromString(reason).selectSingleNode(u"//fdt:CommunicationError"))
                AddChildNodeByXPath(document, u"//DtmStateTransition", error, ChildSource::Copy);
        });
    SetNodeValueByXPath(document, u"//PreviousState/@fdt:dtmStateMachine", StateToFdtStateMachine(previous));
    SetNodeValueByXPath(document, u"//CurrentState/@fdt:dtmStateMachine", StateToFdtStateMachine(current));

    std::u16string text = document.xml();
    m_log.Trace(text);
    return text;
}

std::u16string_view COnlineStateObserver::StateToFdtStateMachine(DTMState state) {
    switch (state) {
    case Online:
        return u"online";
    case GoingOnline:
        return u"goingOnline";
    case GoingOffline:
        return u"goingOffline";
    case CommunicationSet:
        return u"communicationSet";
    default:
        return {};
    }
}
