// What a channel object needs of its DTM.
#pragma once

class IContainerServices;
class IDTMNotification;
class IDTMStatus;
class IRepository;

/// Implemented by the DTM base; called on the frame's thread. The frame can keep a channel longer than its
/// DTM, so channels know their owner by a std::weak_ptr, which must expire when the DTM base terminates. A
/// channel that has locked it keeps the DTM in memory.
class IChannelOwner {
public:
    virtual ~IChannelOwner() = default;

    virtual IDTMStatus& GetDTMStatus() = 0;
    virtual IContainerServices& GetContainerServices() = 0;
    virtual IDTMNotification& GetNotification() = 0;
    /// The values that are saved with the DTM.
    virtual IRepository& GetRepository() = 0;

    /// Takes one level of the persistence manager's data-set lock; false when it is refused.
    virtual bool AcquireDataSetLock() = 0;
    virtual void ReleaseDataSetLock() = 0;
};
