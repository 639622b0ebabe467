// The documentation that the frame prints for a function.
#pragma once

#include "dtm/core/worker/CommandRequest.h"

#include <string_view>

class CCommandWorker;
class CCoreContext;
class CIdentityCheck;

/// The document is built on the worker, because that of the online function reads the device.
class CPrinting {
public:
    CPrinting(const CCoreContext& context, CCommandWorker& worker, CIdentityCheck& identity)
        : m_context(context)
        , m_worker(worker)
        , m_identity(identity) {}

    /// On the frame's thread; waits for the worker. Empty when that cannot deliver; throws in the wrong state
    /// and for a function that is not printable.
    std::u16string GetDocumentation(std::u16string_view functionCall);
    /// The worker's part.
    std::u16string HandlePrintRequest(const CommandRequest& request) const;

private:
    bool IsOurDeviceConnected() const;

    const CCoreContext& m_context;
    CCommandWorker& m_worker;
    CIdentityCheck& m_identity;
};
