#include "dtm/fdtbase/FrameDataSetLock.h"

#include "dtm/documents/IContainerServices.h"
#include "platform/threads/Messages.h"

#include <utility>

CFrameDataSetLock::CFrameDataSetLock(IContainerServices& container, std::function<void()> beforeLastUnlock)
    : m_container(container)
    , m_beforeLastUnlock(std::move(beforeLastUnlock))
    , m_frameThread(GetCurrentThreadId()) {}

bool CFrameDataSetLock::Lock() {
    return TakeInnerLevel() || OnFrameThread(&CFrameDataSetLock::TakeFirstLevel);
}

bool CFrameDataSetLock::Unlock() {
    return GiveBackInnerLevel() || OnFrameThread(&CFrameDataSetLock::GiveBackLastLevel);
}

void CFrameDataSetLock::UnlockAll() {
    {
        const CAutoLock lock(m_lock);
        if (!IsLocked())
            return;
        m_levels = 0;
    }
    m_container.UnlockDataSet();
}

bool CFrameDataSetLock::IsLocked() const {
    const CAutoLock lock(m_lock);
    return m_levels > 0 && !m_lockedByOther;
}

bool CFrameDataSetLock::HasLevels() const {
    const CAutoLock lock(m_lock);
    return m_levels > 0;
}

void CFrameDataSetLock::SetLockedByOther(bool lockedByOther) {
    const CAutoLock lock(m_lock);
    m_lockedByOther = lockedByOther;
}

bool CFrameDataSetLock::OnFrameThread(bool (CFrameDataSetLock::*step)()) {
    bool done = false;
    InvokeOn(m_frameThread, [&] { done = (this->*step)(); });
    return done;
}

bool CFrameDataSetLock::TakeInnerLevel() {
    const CAutoLock lock(m_lock);
    if (!IsLocked())
        return false;
    ++m_levels;
    return true;
}

bool CFrameDataSetLock::GiveBackInnerLevel() {
    const CAutoLock lock(m_lock);
    if (m_lockedByOther || m_levels < 2)
        return false;
    --m_levels;
    return true;
}

bool CFrameDataSetLock::TakeFirstLevel() {
    {
        const CAutoLock lock(m_lock);
        if (m_lockedByOther)
            return false;
        if (TakeInnerLevel()) // the frame's thread was faster
            return true;
    }
    if (!m_container.LockDataSet())
        return false;
    const CAutoLock lock(m_lock);
    ++m_levels;
    return true;
}

bool CFrameDataSetLock::GiveBackLastLevel() {
    if (!IsLocked())
        return false;
    m_beforeLastUnlock();
    {
        const CAutoLock lock(m_lock);
        if (m_levels == 0)
            return false;
        if (--m_levels > 0) // somebody took a level meanwhile
            return true;
    }
    if (m_container.UnlockDataSet())
        return true;
    const CAutoLock lock(m_lock);
    ++m_levels;
    return false;
}
