// Whether the connected device is one of ours, as far as the DTM knows.
#pragma once

#include <atomic>

class CCoreContext;

enum class DeviceState { Unchecked, Confirmed, Mismatch };
enum class SuccessDialog : bool { Skip, Show };

/// The checks run on the worker; any thread may use the state.
class CIdentityCheck {
public:
    explicit CIdentityCheck(const CCoreContext& context)
        : m_context(context) {}

    DeviceState GetState() const { return m_state; }
    void SetState(DeviceState state) { m_state = state; }
    /// True unless the device is confirmed. Asked at a new start: a mismatch is forgotten, so that the next
    /// request checks again, and a failure is told again.
    bool IsCheckNeeded();

    /// Whether the user knows that the device cannot be read. The user interfaces repeat their requests every
    /// few seconds, and each of them tries again: that must not be told each time.
    bool IsFailureTold() const { return m_failureTold; }
    void SetFailureTold(bool told) { m_failureTold = told; }

    /// Asks the device and tells the online user interface. Another device, or none, is shown to the user.
    /// One that did not answer stays unchecked, so that the next request asks again.
    bool CheckDeviceIdentity(SuccessDialog successDialog = SuccessDialog::Skip);
    /// The last step of going online; it also reads the transmitter's revision. Only logs its failures.
    void IdentifyAfterConnect();

private:
    const CCoreContext& m_context;
    std::atomic<DeviceState> m_state = DeviceState::Unchecked;
    std::atomic<bool> m_failureTold = false;
};
