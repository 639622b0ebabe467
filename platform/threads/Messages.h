// The message queue that each thread has. Everything that reaches a thread from outside arrives here, in this
// order: calls from other threads, posted messages, a request to quit, timers.
#pragma once

#include "platform/com/Types.h"

#include <functional>

using WPARAM = uintptr_t;
using LPARAM = intptr_t;
using LRESULT = intptr_t;

/// Names a window; stale and invented ones are harmless everywhere.
using HWND = struct HWND__*;

struct MSG {
    HWND hwnd = nullptr;
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
};

enum WindowMessage : UINT {
    WM_NULL = 0x0000,
    WM_CREATE = 0x0001,
    WM_DESTROY = 0x0002,
    WM_CLOSE = 0x0010,
    WM_QUIT = 0x0012,
    WM_NCDESTROY = 0x0082,
    WM_KEYFIRST = 0x0100,
    WM_KEYLAST = 0x0108,
    WM_TIMER = 0x0113,
    WM_MOUSEFIRST = 0x0200,
    WM_MOUSELAST = 0x020D,
    WM_USER = 0x0400,
};

/// Never 0, and never given twice in a process.
DWORD GetCurrentThreadId();

/// Queues a message and returns at once; false when the window is gone: the poster then keeps what it posted.
bool PostMessage(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
/// Runs the window's procedure on its own thread and answers its result; 0 when the window is gone.
LRESULT SendMessage(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
bool PostThreadMessage(DWORD thread, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
/// Ends the calling thread's message loop once everything posted before has been dispatched.
void PostQuitMessage(int exitCode);

/// Has WM_TIMER with the id in wParam come to a window of the calling thread, again and again until the timer
/// is killed or the window destroyed. An existing timer starts anew; a period below 10 counts as 10. At most
/// one tick is pending, and it comes only when no posted message waits.
bool SetTimer(HWND window, WPARAM id, DWORD milliseconds);
/// Also withdraws a pending tick.
bool KillTimer(HWND window, WPARAM id);

/// Waits for the next message; false for WM_QUIT.
bool GetMessage(MSG& message);
/// Takes the next message if there is one.
bool PeekMessage(MSG& message);
LRESULT DispatchMessage(const MSG& message);

/// Runs the call on the other thread as part of its message dispatch and waits for its end, serving calls
/// that come back meanwhile. False when that thread has ended or ends first. An exception of the call comes
/// back here.
bool InvokeOn(DWORD thread, const std::function<void()>& call);
/// The same without waiting; false when the thread has ended, else the call does run, at the latest when the
/// thread ends. An exception of the call is dropped.
bool PostCall(DWORD thread, std::function<void()> call);

/// Whether the calling thread is inside a call that the other thread has made with InvokeOn, however deeply
/// nested. That thread goes on only after the call: waiting for it would never end.
bool IsServingCallFrom(DWORD thread);
/// The same for a call of any other thread.
bool IsServingCall();

/// Runs the function when the calling thread ends, the latest given first; it can still call other threads
/// and be called back. On a thread that Thread did not start, thread_local objects may be gone by then. The
/// function must not throw.
void AtThreadEnd(std::function<void()> function);
