// Ownership of the HART access for a scope.
#pragma once

#include "dtm/communication/HART/IHartAccessSynchron.h"

class CAutoHARTAccessRelease {
public:
    /// Throws a CBaseException when the ownership is not obtained in time.
    CAutoHARTAccessRelease(IHartAccessSynchron& access, uint32_t milliseconds);
    CAutoHARTAccessRelease(const CAutoHARTAccessRelease&) = delete;
    CAutoHARTAccessRelease& operator=(const CAutoHARTAccessRelease&) = delete;
    ~CAutoHARTAccessRelease();

private:
    IHartAccessSynchron& m_access;
};

/// Obtains the ownership, reconnects if necessary, does one exchange and releases the ownership again, before
/// the caller processes the reply.
std::u16string ExchangeOwned(IHartAccessSynchron& access, uint32_t ownershipTimeout, uint8_t command,
                             std::u16string_view request, HartStatus& status);
