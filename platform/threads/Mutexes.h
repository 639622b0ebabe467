// Abandons the mutexes of a thread that ends. Only platform/threads uses it.
#pragma once

#include "platform/com/Types.h"

/// Hands the mutexes that the thread still owns to the next waiters.
void AbandonMutexes(DWORD thread);
