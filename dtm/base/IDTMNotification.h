// What the DTM tells its frame.
#pragma once

#include <cstdint>
#include <string_view>

enum class ProgressDisplay : bool { Close, Show };

/// Implemented by the DTM base; may be called on any thread. A frame that fails or offers less is logged and
/// never reaches the caller.
class IDTMNotification {
public:
    virtual ~IDTMNotification() = default;

    /// An error message for the user.
    virtual void SignalError(std::u16string_view message) = 0;
    /// Percent from 0 to 100.
    virtual void SignalProgress(std::u16string_view title, int32_t percent, ProgressDisplay display) = 0;
    /// True only when the frame accepted the start or end of the transaction.
    virtual bool SignalAuditTrailTransaction(bool start) = 0;
    virtual void SignalAuditTrailEvent(std::u16string_view xml) = 0;
};
