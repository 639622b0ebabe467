// The state of a DTM instance, as its services see and change it.
#pragma once

#include <cstdint>
#include <string>

enum class DTMState : int32_t {
    Up,
    NewCreated,
    NewEnabled,
    ExistingCreated,
    Running,
    Configured,
    GoingOffline,
    Online,
    GoingOnline,
    Destroyed,
    CommunicationSet,
    Zombie,
};

enum class DataSetState : int32_t { Default, ValidModified, InvalidModified, AllDataLoaded };

/// Implemented by the DTM base; safe on any thread.
class IDTMStatus {
public:
    virtual ~IDTMStatus() = default;

    virtual DTMState GetCurrentState() const = 0;
    /// What the DTM writes in front of its own log entries.
    virtual std::u16string GetLogText() const = 0;
    virtual void SetDataSetState(DataSetState state) = 0;
    virtual void SetModifiedInDevice(bool modified) = 0;
};
