// The frame's communication channel, handed out to any thread as the DTM base does it.
#pragma once

#include "dtm/base/threading/GIT.h"
#include "dtm/communication/IFdtInterfaceAccess.h"

#include <atomic>

class FdtInterfacesDouble : public IFdtInterfaceAccess {
public:
    ~FdtInterfacesDouble() override { GetGIT().RevokeInterface(m_communication); }

    /// On the channel's thread; null takes the channel away.
    void SetCommunication(IFdtCommunication* communication) {
        GetGIT().RevokeInterface(
            m_communication.exchange(communication ? GetGIT().RegisterInterface(communication) : 0));
    }

    ComPtr<IFdtCommunication> GetFdtCommunication() override {
        return GetGIT().GetInterface<IFdtCommunication>(m_communication);
    }
    ComPtr<IFdtContainer> GetFdtContainer() override { return {}; }
    ComPtr<IDtmEvents> GetDtmEvents() override { return {}; }
    ComPtr<IDtmEvents2> GetDtmEvents2() override { return {}; }
    ComPtr<IDtmScanResultEvents> GetScanResultEvents() override { return {}; }
    ComPtr<IDtmAuditTrailEvents> GetDtmAuditTrailEvents() override { return {}; }

private:
    std::atomic<DWORD> m_communication = 0;
};
