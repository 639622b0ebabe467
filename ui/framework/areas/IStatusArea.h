// The status bar at the bottom.
#pragma once

#include "ui/framework/IInternalUpdateUI.h"

/// Each operation sets one pane. The area also follows the DTM's notifications by itself.
class IStatusArea : public IInternalUpdateUI {
public:
    enum class State : int32_t {
        Online = 0,
        Offline = 1,
        GoingOnline = 2,
        GoingOffline = 3,
        Aborted = 4,
        // Online, but:
        Unanswered = 5,
        OtherDevice = 6,
    };
    enum class DataSetState : int32_t {
        Default = 0,
        ValidModified = 1,
        InvalidModified = 2,
        AllDataLoaded = 3
    };
    /// What the user edits, and whether it is locked against this user.
    enum class DataAccess : int32_t {
        None = 0,
        DataSet = 1,
        DataSetLocked = 2,
        Device = 3,
        DeviceLocked = 4
    };
    /// The status signals of NAMUR NE 107.
    enum class DeviceStatus : int32_t {
        None = 0,
        Failure = 1,
        FunctionalCheck = 2,
        OffSpecification = 3,
        MaintenanceRequired = 4,
        Ok = 5,
    };

    virtual void SetMessageText(std::u16string_view text) = 0;
    virtual void SetState(State state) = 0;
    virtual void SetDataSetState(DataSetState state) = 0;
    virtual void SetDataAccess(DataAccess access) = 0;
    virtual void SetDeviceStatus(DeviceStatus status) = 0;
    virtual void SetCommunicating(bool communicating) = 0;
    virtual void SetModifiedInDevice(bool modified) = 0;
    virtual void SetDirectMode(bool direct) = 0;
};
