// Everything that the frame stores of a DTM instance, and the right to change it.
#pragma once

#include "dtm/base/storage/Repository.h"
#include "dtm/fdtbase/DTMLog.h"
#include "dtm/fdtbase/FrameDataSetLock.h"
#include "dtm/fdtbase/IPersistenceManager.h"
#include "platform/com/ComPtr.h"
#include "platform/com/Stream.h"

#include <atomic>
#include <vector>

class CDeviceType;
class CStorageHeader;
class IDTMNotification;
class IDTMStatus;
class IPersistence;
enum class PersistenceEvent : int32_t;

enum class DirtyMarks : bool { Keep, Clear };

/// Writes and reads the stream that docs/stored-instance.md describes. Registering, loading and saving belong
/// to the frame's thread. The rest is safe on any thread, but except for SetDirty, IsLocked and the
/// repository it may wait for the frame's thread: hold no lock.
class CPersistenceManager final : public IPersistenceManager {
public:
    /// On the frame's thread. All five outlive the manager.
    CPersistenceManager(IDTMStatus& status, IDTMNotification& notification, IContainerServices& container,
                        IDTMBaseCallback& callback, CDeviceType& deviceType);
    ~CPersistenceManager() override;

    /// Has the DTM set itself up for the device type and register its objects. Nothing is left of an earlier
    /// set-up, such as that of a load that failed.
    void SetUpInstance(const CDeviceType& deviceType);
    /// The order of registration is the order in the stream. The object must live until the DTM terminates.
    /// It is called on the frame's thread only.
    void Register(IPersistence& object) { m_objects.push_back(&object); }
    void UnregisterAll() { m_objects.clear(); }
    CRepository& GetRepository() { return m_repository; }

    void SetDirty() override { m_dirty = true; }
    /// Whether anything changed since the last load or the last save that cleared the marks. A new instance
    /// is dirty.
    bool IsDirty() const;

    // These three throw CBaseException.

    /// The marks are cleared only after everything was written; the frame then hears that parameters changed.
    void Save(IStream* stream, DirtyMarks marks);
    /// Sets the DTM up for the stored device type first, unless it has one. What was read before a failure
    /// stays applied.
    void Load(IStream* stream);
    /// In bytes, by a trial save.
    uint32_t CalculatePersistSize();

    /// The frame's lock on the data set, in levels that nest; true when one was taken.
    bool LockDataSet() { return m_dataSetLock.Lock(); }
    /// True when a level was given back. Before the last one a dirty DTM asks the frame to save.
    bool UnlockDataSet() { return m_dataSetLock.Unlock(); }
    /// For a DTM that goes: the frame answers none of its calls afterwards.
    void EndDataSetLock() { m_dataSetLock.UnlockAll(); }
    bool IsLocked() const { return m_dataSetLock.IsLocked(); }
    void SetLockedByOther(bool lockedByOther) { m_dataSetLock.SetLockedByOther(lockedByOther); }
    /// Takes the data-set lock for the request when nobody in the DTM holds it.
    void SaveRequestIfDirty() override;

private:
    using Bytes = std::vector<uint8_t>;

    Bytes Serialize();
    void WriteToStream(IStream* stream, DirtyMarks marks);
    void ClearMarks(const Bytes& saved);
    void ReadFromStream(IStream* stream);
    /// False when the DTM keeps the device type that it had.
    bool AdoptDeviceType(std::u16string_view text);
    void ReadObjects(CStreamWrapper& stream, const CStorageHeader& header);
    void Tell(PersistenceEvent event, const std::source_location& place = std::source_location::current());

    IDTMStatus& m_status;
    IDTMNotification& m_notification;
    IDTMBaseCallback& m_callback;
    CDeviceType& m_deviceType;
    const CDTMLog m_log;
    const DWORD m_frameThread;

    CFrameDataSetLock m_dataSetLock;
    CRepository m_repository;
    std::atomic<bool> m_dirty = true;
    std::vector<IPersistence*> m_objects;
};
