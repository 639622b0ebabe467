// Objects belong to the thread that made them. This is how other threads reach them.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/GlobalInterfaceTable.h"

/// Each thread that uses objects says so first, and says when it is done; S_FALSE when it had said so before.
/// The calls come in pairs.
HRESULT CoInitialize();
/// The last one lets go of what other threads hold of this thread's objects: their calls fail from then on
/// with RPC_E_DISCONNECTED. The end of the thread does the same.
void CoUninitialize();

/// CoInitialize and CoUninitialize for a scope.
class ComScope {
public:
    ComScope() { CoInitialize(); }
    ComScope(const ComScope&) = delete;
    ComScope& operator=(const ComScope&) = delete;
    ~ComScope() { CoUninitialize(); }
};
