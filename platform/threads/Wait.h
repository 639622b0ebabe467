// Waiting for events, mutexes and threads.
#pragma once

#include "platform/threads/Event.h"
#include "platform/threads/Mutex.h"
#include "platform/threads/Thread.h"

#include <span>

constexpr DWORD INFINITE = 0xFFFFFFFF;
constexpr DWORD WAIT_OBJECT_0 = 0;
constexpr DWORD WAIT_TIMEOUT = 258;

using WaitList = std::span<const Waitable* const>;

/// The position of what was signalled, the lowest when several are (0 when all are waited for); else
/// WAIT_TIMEOUT.
DWORD WaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds);
DWORD WaitForSingleObject(const Waitable& object, DWORD milliseconds);

/// As above, and also ends with the number of objects when the calling thread has messages to dispatch. Take
/// them with PeekMessage: PumpMessages leaves a quit request, which would end the next wait at once.
DWORD MsgWaitForMultipleObjects(WaitList objects, bool all, DWORD milliseconds);

/// Dispatches every message queued for the calling thread. Keyboard and mouse messages (0x100 to 0x108, 0x200
/// to 0x20D) are thrown away, not postponed; a quit request stays for the loop that owns the thread. What a
/// message's handler throws is dropped.
void PumpMessages();

/// Waits while the thread goes on serving its windows and objects; the time-out is for the whole wait.
/// Threads that own windows or objects wait with this and with nothing else.
DWORD WaitPumpingMessages(WaitList objects, bool all, DWORD milliseconds);
DWORD WaitPumpingMessages(const Waitable& object, DWORD milliseconds);
