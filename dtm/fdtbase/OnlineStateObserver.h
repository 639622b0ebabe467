// Tells the frame and the user interfaces when the DTM goes online or offline.
#pragma once

#include "dtm/fdtbase/DTMLog.h"
#include "dtm/fdtbase/IStateObserver.h"

#include <string>
#include <vector>

class CStateTracker;
class IContainerServices;
class IDTMStatus;
class IUIManager;

/// A frame of FDT 1.2 hears only that the DTM is online or no longer is; one of FDT 1.2.1 gets a document for
/// every move between the states of the connection. The user interfaces get the name of each new state.
class COnlineStateObserver final : public IStateObserver {
public:
    /// All of them outlive the observer.
    COnlineStateObserver(CStateTracker& tracker, IContainerServices& container, const IDTMStatus& status,
                         IUIManager& userInterfaces, CDTMLog log);

    // On the frame's thread; it observes between the two.
    void Initialize();
    void Terminate();

    void OnStateChanged(DTMState previous, DTMState current, std::u16string_view reason) override;

private:
    void UseIDtmEvents(DTMState previous, DTMState current);
    void UseIDtmEvents2(DTMState previous, DTMState current, std::u16string_view reason);
    std::u16string MakeTransitionDocument(DTMState previous, DTMState current,
                                          std::u16string_view reason) const;
    static std::u16string_view StateToFdtStateMachine(DTMState state);

    CStateTracker& m_tracker;
    IContainerServices& m_container;
    const IDTMStatus& m_status;
    IUIManager& m_userInterfaces;
    const CDTMLog m_log;
    std::vector<uint32_t> m_registrations;
};
