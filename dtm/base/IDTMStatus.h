// The state of a DTM instance, as its services see and change it.
#pragma once

#include "dtm/base/DTMCondition.h"
#include "dtm/base/DTMState.h"
#include "dtm/base/versions/FrameCalls.h"

#include <cstdint>
#include <string>
#include <string_view>

enum class DataSetState : int32_t { Default, ValidModified, InvalidModified, AllDataLoaded };
/// What came back for the last request to the device.
enum class DeviceAnswer : int32_t { Expected, None, OtherDevice };
enum class FdtVersion : int32_t { Fdt_1_2, Fdt_1_2_1 };

/// Implemented by the DTM base; safe on any thread. A change of a value that the user interfaces show is
/// queued for them as a `DTMInfo` element.
class IDTMStatus {
public:
    virtual ~IDTMStatus() = default;

    virtual DTMState GetCurrentState() const = 0;
    /// Does nothing when the DTM is in that state; throws CBaseException InvalidStateTransition for a move
    /// that the life cycle doesn't have. The reason is empty, or the communication-error document of an
    /// aborted connection. Observers and the frame are called from inside: hold no lock.
    virtual void SetState(DTMState state, std::u16string_view reason) = 0;
    /// The first half of SetState, for a caller that moves the state under a lock of its own: checks and
    /// stores the state and queues the change, but calls nobody.
    virtual void StoreState(DTMState state, std::u16string_view reason) = 0;
    /// The second half, for when that lock is left: tells the observers of the queued changes, in order. It
    /// does not wait for a thread that is doing so already; that one delivers them.
    virtual void DeliverStateChanges() = 0;
    /// Throws CBaseException RejectedByStateMachine unless the current state allows the frame's call.
    virtual void VerifyCondition(DTMCondition condition) const = 0;
    /// The same for a call to the frame; a frame of FDT 1.2 may be called in every state.
    virtual void VerifyCondition(FrameCall call) const = 0;

    // A change of one of these two makes the DTM dirty.
    virtual DataSetState GetDataSetState() const = 0;
    virtual void SetDataSetState(DataSetState state) = 0;
    virtual bool IsModifiedInDevice() const = 0;
    virtual void SetModifiedInDevice(bool modified) = 0;

    virtual void SetIsCommunicating(bool communicating) = 0;
    virtual DeviceAnswer GetDeviceAnswer() const { return DeviceAnswer::Expected; }
    virtual void SetDeviceAnswer(DeviceAnswer /*answer*/) {}
    /// A busy DTM refuses to be deleted, to be released and to release its communication.
    virtual bool IsBusy() const = 0;
    virtual void SetBusy(bool busy) = 0;
    virtual bool IsPrivateDialogEnabled() const = 0;
    /// A change also tells the frame that the DTM's functions changed.
    virtual void CanOpenPrivateDialog(bool enabled) = 0;

    /// The DTM's tag, which it writes in front of its own log entries. Never throws.
    virtual std::u16string GetLogText() const = 0;
    /// The name of the instance in the frame's project.
    virtual std::u16string GetSystemTag() const = 0;
    virtual std::u16string GetSystemGuiLabel() const = 0;
    virtual void SetSystemGuiLabel(std::u16string_view label) = 0;
    virtual std::u16string GetVersionInfo() const = 0;
    /// Of the frame; FDT 1.2 until it says otherwise.
    virtual FdtVersion GetFdtVersion() const = 0;
    /// The language id in decimal digits, such as "1033".
    virtual std::u16string GetLanguage() const = 0;
};
