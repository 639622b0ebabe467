// The frame's permission to change the DTM's data set, shared by all who need it inside the DTM.
#pragma once

#include "platform/com/Types.h"
#include "platform/threads/CriticalSection.h"

#include <functional>

class IContainerServices;

/// A lock that nests: only the first level asks the frame, and only the last gives the lock back. Safe on any
/// thread. Those two steps run on the frame's thread as a whole, so that one thread's unlock cannot overtake
/// another's lock on the way to the frame.
class CFrameDataSetLock {
public:
    /// On the frame's thread. The container services outlive the lock.
    CFrameDataSetLock(IContainerServices& container, std::function<void()> beforeLastUnlock);

    /// True when a level was taken.
    bool Lock();
    /// True when a level was given back. The last one stays when the frame refuses it.
    bool Unlock();
    /// Gives all levels back at once, for a DTM that goes while somebody still holds one. On the frame's
    /// thread.
    void UnlockAll();
    bool IsLocked() const;
    bool HasLevels() const;
    /// While another party has the data set, Lock and Unlock fail and the levels stay as they are.
    void SetLockedByOther(bool lockedByOther);

private:
    bool OnFrameThread(bool (CFrameDataSetLock::*step)());
    bool TakeInnerLevel();
    bool GiveBackInnerLevel();
    bool TakeFirstLevel();
    bool GiveBackLastLevel();

    IContainerServices& m_container;
    const std::function<void()> m_beforeLastUnlock;
    const DWORD m_frameThread;

    mutable CriticalSection m_lock; // guards what follows; never held while the frame is called
    uint32_t m_levels = 0;
    bool m_lockedByOther = false;
};
