// The interfaces that the frame has handed to the DTM.
#pragma once

#include "dtm/base/threading/GIT.h"
#include "dtm/communication/IFdtInterfaceAccess.h"

#include <atomic>
#include <string>

/// Keeps them in the global interface table, never as pointers. The getters of the interfaces are safe on any
/// thread; the rest is for the frame's.
class CFrameInterfaces final : public IFdtInterfaceAccess {
public:
    /// Replaces the container and the event interfaces that it offers, and gives the frame's schemas to the
    /// XML loader; null only takes them away. Throws CBaseException RegisterInterface, or NoSchemaPath with
    /// the interfaces in place.
    void SetContainer(const ComPtr<IFdtContainer>& container);
    /// Null takes the channel away.
    void SetCommunication(const ComPtr<IFdtCommunication>& communication) {
        m_communication.Set(communication);
    }
    const std::u16string& GetSchemaPath() const { return m_schemaPath; }

    ComPtr<IFdtCommunication> GetFdtCommunication() override { return m_communication.Get(); }
    ComPtr<IFdtContainer> GetFdtContainer() override { return m_container.Get(); }
    ComPtr<IDtmEvents> GetDtmEvents() override { return m_events.Get(); }
    ComPtr<IDtmEvents2> GetDtmEvents2() override { return m_events2.Get(); }
    ComPtr<IDtmScanResultEvents> GetScanResultEvents() override { return m_scanResultEvents.Get(); }
    ComPtr<IDtmAuditTrailEvents> GetDtmAuditTrailEvents() override { return m_auditTrailEvents.Get(); }

private:
    /// Owns one entry of the table.
    template <class Interface>
    class Cookie {
    public:
        ~Cookie() { Revoke(); }

        void Revoke() { GetGIT().RevokeInterface(m_cookie.exchange(0)); }
        void Set(const ComPtr<Interface>& object) {
            Revoke();
            if (object)
                m_cookie = GetGIT().RegisterInterface(object.Get());
        }
        ComPtr<Interface> Get() const { return GetGIT().GetInterface<Interface>(m_cookie); }

    private:
        std::atomic<DWORD> m_cookie = 0;
    };

    Cookie<IFdtCommunication> m_communication;
    Cookie<IFdtContainer> m_container;
    Cookie<IDtmEvents> m_events;
    Cookie<IDtmEvents2> m_events2;
    Cookie<IDtmScanResultEvents> m_scanResultEvents;
    Cookie<IDtmAuditTrailEvents> m_auditTrailEvents;
    std::u16string m_schemaPath;
};
