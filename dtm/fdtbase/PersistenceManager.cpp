#include "dtm/fdtbase/PersistenceManager.h"

#include "dtm/base/IDTMNotification.h"
#include "dtm/base/storage/StreamBytes.h"
#include "dtm/base/storage/StreamWrapper.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/IDTMBaseCallback.h"
#include "dtm/fdtbase/StorageHeader.h"
#include "platform/threads/Messages.h"

#include <algorithm>

CPersistenceManager::CPersistenceManager(IDTMStatus& status, IDTMNotification& notification,
                                         IContainerServices& container, IDTMBaseCallback& callback,
                                         CDeviceType& deviceType)
    : m_status(status)
    , m_notification(notification)
    , m_callback(callback)
    , m_deviceType(deviceType)
    , m_log(callback)
    , m_frameThread(GetCurrentThreadId())
    , m_dataSetLock(container, [this] { SaveRequestIfDirty(); }) {}

CPersistenceManager::~CPersistenceManager() {
    if (m_dataSetLock.HasLevels())
        m_log.Error(u"Missing UnlockDataSet!");
}

void CPersistenceManager::SetUpInstance(const CDeviceType& deviceType) {
    m_log.Trace();
    UnregisterAll();
    m_repository.RemoveAll();
    m_status.SetDataSetState(DataSetState::Default);
    m_status.SetModifiedInDevice(false);
    m_callback.Callback_InitNew(deviceType);
    deviceType.CopyTo(m_deviceType);
}

bool CPersistenceManager::IsDirty() const {
    bool dirty = m_dirty || m_repository.IsDirty();
    if (!dirty)
        InvokeOn(m_frameThread, [&] {
            dirty = m_deviceType.IsDirty() || std::ranges::any_of(m_objects, &IPersistence::IsDirty);
        });
    return dirty;
}

void CPersistenceManager::SaveRequestIfDirty() {
    // On the frame's thread, no other thread's last unlock can come between the check and the request.
    InvokeOn(m_frameThread, [this] {
        if (!IsDirty())
            return;
        const bool tookLevel = !IsLocked() && LockDataSet();
        if (IsLocked())
            m_notification.SignalSaveRequest();
        if (tookLevel)
            UnlockDataSet();
    });
}

void CPersistenceManager::Tell(PersistenceEvent event, const std::source_location& place) {
    m_log.Guard([&] { m_callback.Callback_Notify(event); }, place);
}

void CPersistenceManager::Save(IStream* stream, DirtyMarks marks) {
    Tell(PersistenceEvent::SaveStarted);
    CBaseException error = KeepError([&] { WriteToStream(stream, marks); });
    Tell(PersistenceEvent::SaveEnded);
    if (error.IsSet())
        error.Throw();
}

uint32_t CPersistenceManager::CalculatePersistSize() {
    return PassOnErrors([&] { return static_cast<uint32_t>(Serialize().size()); });
}

CPersistenceManager::Bytes CPersistenceManager::Serialize() {
    const ComPtr<IStream> memory = CStreamWrapper::CreateMemoryStream();
    CStreamWrapper stream(memory);
    stream.StoreSeekPointer();

    CStorageHeader::WriteToStream(stream, static_cast<uint32_t>(m_objects.size()));
    stream.WriteString(m_deviceType.WriteToXML());
    stream.WriteDWORD(static_cast<uint32_t>(m_status.GetDataSetState()));
    stream.WriteDWORD(m_status.IsModifiedInDevice() ? 1 : 0);
    m_repository.Save(stream);
    for (IPersistence* object : m_objects)
        stream.WriteString(object->WriteToXML());

    stream.RestoreSeekPointer();
    Bytes bytes;
    CheckError(ReadInto(bytes, *memory.Get(), stream.GetBytesLeft()));
    return bytes;
}

void CPersistenceManager::WriteToStream(IStream* stream, DirtyMarks marks) {
    const Bytes bytes = Serialize();
    CStreamWrapper(stream).WriteBlock(bytes);
    if (marks == DirtyMarks::Clear) {
        ClearMarks(bytes);
        m_notification.SignalParameterChanged();
    }
}

void CPersistenceManager::ClearMarks(const Bytes& saved) {
    m_dirty = false;
    m_deviceType.ClearDirty();
    m_repository.ClearDirty();
    for (IPersistence* object : m_objects)
        object->ClearDirty();
    // What the DTM's worker changed during the save is not in the stream, and its mark was just cleared.
    if (!m_log.Guard([&] { return Serialize() == saved; }))
        SetDirty();
}

void CPersistenceManager::Load(IStream* stream) {
    CBaseException error = KeepError([&] { ReadFromStream(stream); });
    Tell(PersistenceEvent::LoadEnded);
    if (error.IsSet())
        error.Throw();
}

void CPersistenceManager::ReadFromStream(IStream* source) {
    CStreamWrapper stream(source);
    stream.FindInitialReadPosition();
    const CStorageHeader header = CStorageHeader::ReadFromStream(stream);
    const bool adopted = AdoptDeviceType(stream.ReadString());
    Tell(PersistenceEvent::DeviceTypeLoaded);

    if (header.GetVersion() >= CStorageHeader::DataSetStateField)
        m_status.SetDataSetState(static_cast<DataSetState>(stream.ReadDWORD()));
    if (header.GetVersion() >= CStorageHeader::ModifiedInDeviceField)
        m_status.SetModifiedInDevice(stream.ReadDWORD() != 0);
    if (header.GetVersion() >= CStorageHeader::RepositoryBlock)
        m_repository.Load(stream);
    ReadObjects(stream, header);
    m_dirty = !adopted;
}

bool CPersistenceManager::AdoptDeviceType(std::u16string_view text) {
    CDeviceType stored(text, &m_status);
    stored.ClearDirty();
    if (!m_callback.Callback_IsDeviceTypeSupported(stored))
        throw CBaseException(ErrorCode::DeviceTypeNotSupported);
    // In the state Up it is the device type of a load that failed.
    if (m_deviceType.IsLoaded() && m_status.GetCurrentState() != DTMState::Up)
        return false;
    if (m_status.GetCurrentState() == DTMState::Zombie)
        throw CBaseException(ErrorCode::RejectedByStateMachine, u"Reload in state Zombie not allowed!");
    SetUpInstance(stored); // registers the objects that the stream goes on to fill
    return true;
}

void CPersistenceManager::ReadObjects(CStreamWrapper& stream, const CStorageHeader& header) {
    size_t count = m_objects.size();
    if (header.GetVersion() != CStorageHeader::NoHeader)
        count = std::min<size_t>(count, header.GetObjectCount());
    for (size_t i = 0; i < count; ++i)
        m_objects[i]->ReadFromXML(stream.ReadString());
}
