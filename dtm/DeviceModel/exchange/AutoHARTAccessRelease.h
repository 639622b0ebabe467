// Ownership of the HART access for a scope.
#pragma once

#include "dtm/communication/HART/IHartAccessSynchron.h"

class CAutoHARTAccessRelease {
public:
    /// Throws a CBaseException when the ownership cannot be had in time.
    CAutoHARTAccessRelease(IHartAccessSynchron& access, uint32_t milliseconds);
    CAutoHARTAccessRelease(const CAutoHARTAccessRelease&) = delete;
    CAutoHARTAccessRelease& operator=(const CAutoHARTAccessRelease&) = delete;
    ~CAutoHARTAccessRelease();

private:
    IHartAccessSynchron& m_access;
};

/// One exchange under the ownership, after connecting again when the connection is gone. The ownership is
/// given back before the caller works on the reply.
std::u16string ExchangeOwned(IHartAccessSynchron& access, uint32_t ownershipTimeout, uint8_t command,
                             std::u16string_view request, HartStatus& status);
