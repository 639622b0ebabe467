// Whether the connected device is one of ours, and which, as far as the DTM knows.
#pragma once

#include <atomic>
#include <cstdint>
#include <string>

class CCoreContext;
class CHartAccessSynchron;
class COnlineChanges;
class COnlineEntries;
enum class DeviceIdentity;
struct CommandRequest;

enum class DeviceState { Unchecked, Confirmed, Mismatch };
enum class SuccessDialog : bool { Skip, Show };

/// The checks run on the worker; any thread may use the state.
class CIdentityCheck {
public:
    CIdentityCheck(const CCoreContext& context, CHartAccessSynchron& access, COnlineEntries& entries,
                   COnlineChanges& onlineChanges)
        : m_context(context)
        , m_access(access)
        , m_entries(entries)
        , m_onlineChanges(onlineChanges) {}

    DeviceState GetState() const { return m_state; }
    void SetState(DeviceState state) { m_state = state; }
    /// True unless the device is confirmed. Asked at a new start: a mismatch is forgotten, so that the next
    /// request checks again, and a failure is told again.
    bool IsCheckNeeded();

    /// Whether the user knows that the device cannot be read. The user interfaces repeat their requests every
    /// few seconds, and each of them tries again: that must not be told each time.
    bool IsFailureTold() const { return m_failureTold; }
    void SetFailureTold(bool told) { m_failureTold = told; }

    /// Tells the transmitter that the DTM works with from others of its type; 0 before the first.
    uint64_t GetDevice() const;
    /// Another transmitter has taken the place of the one that was there when it was requested.
    bool IsMeantForAnother(const CommandRequest& request) const;
    /// Asks the device. When it is another transmitter of our type than before, the DTM goes on with that
    /// one: it gives up what was read from the other or entered for it, and tells the user.
    DeviceIdentity Identify();
    /// The same, but asks only if the connection was lost since the device has said who it is.
    DeviceIdentity IdentifyAfterLoss();

    /// Asks the device and tells the online user interface. Another device, or none, is shown to the user.
    /// One that did not answer stays unchecked, so that the next request asks again.
    bool CheckDeviceIdentity(SuccessDialog successDialog = SuccessDialog::Skip);
    /// The last step of going online; it also reads the transmitter's revision. Only logs its failures.
    void IdentifyAfterConnect();

private:
    /// The configuration of another transmitter counts as changed until a transfer. The text tells whose it
    /// is, and is empty for that of the accepted one.
    std::u16string CheckOwner() const;
    void ForgetFormerDevice(std::u16string_view owner);

    const CCoreContext& m_context;
    CHartAccessSynchron& m_access;
    COnlineEntries& m_entries;
    COnlineChanges& m_onlineChanges;
    std::atomic<DeviceState> m_state = DeviceState::Unchecked;
    std::atomic<bool> m_failureTold = false;
};
