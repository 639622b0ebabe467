// COM apartments: an object belongs to the thread that created it, and other threads call it through proxies.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/GlobalInterfaceTable.h"

/// Every thread that uses COM objects calls this first. Returns S_FALSE if it has done so before. Each call
/// is paired with one of CoUninitialize.
HRESULT CoInitialize();
/// The last call disconnects the proxies for this thread's objects: their calls then fail with
/// RPC_E_DISCONNECTED. The end of the thread does the same.
void CoUninitialize();

/// CoInitialize and CoUninitialize for a scope.
class ComScope {
public:
    ComScope() { CoInitialize(); }
    ComScope(const ComScope&) = delete;
    ComScope& operator=(const ComScope&) = delete;
    ~ComScope() { CoUninitialize(); }
};
