// What the DTM tells its frame.
#pragma once

#include <cstdint>
#include <string_view>

enum class ProgressDisplay : bool { Close, Show };
enum class CheckPrintable : bool { No, Yes };

/// Implemented by the DTM base; may be called on any thread. Each signal runs on the frame's thread while the
/// caller waits, and the frame may call back meanwhile: hold no lock. A frame that fails or offers less is
/// logged and never reaches the caller.
class IDTMNotification {
public:
    virtual ~IDTMNotification() = default;

    virtual void SignalParameterChanged() = 0;
    /// True only when the frame accepted the request.
    virtual bool SignalSaveRequest() = 0;
    /// The list of the DTM's functions, or the status of one, changed.
    virtual void SignalFunctionChanged() = 0;
    virtual void SignalFunctionFinished(std::u16string_view invokeId, bool success) = 0;
    /// The user interface with this invoke id is closed.
    virtual void SingalApplicationClosed(std::u16string_view invokeId) = 0;
    virtual void SignalPreparedToRelease() = 0;
    /// The frame's FDT version and the schema of the response decide which interface receives it.
    virtual void SignalScanResponse(std::u16string_view invokeId, std::u16string_view response) = 0;
    /// An error message for the user.
    virtual void SignalError(std::u16string_view message) = 0;
    virtual void SignalOnlineStateChanged(bool online) = 0;
    virtual void SignalPreparedToReleaseCommunication() = 0;
    /// Percent from 0 to 100.
    virtual void SignalProgress(std::u16string_view title, int32_t percent, ProgressDisplay display) = 0;

    // After a success the DTM first counts as not modified in the device, and its data as all loaded.
    virtual void SignalUploadFinished(std::u16string_view invokeId, bool success) = 0;
    virtual void SignalDownloadFinished(std::u16string_view invokeId, bool success) = 0;

    /// Asks the frame to print the function's documentation.
    virtual void SignalPrint(int32_t functionId, CheckPrintable check) = 0;
    /// True only when the frame accepted the start or end of the transaction.
    virtual bool SignalAuditTrailTransaction(bool start) = 0;
    /// A document that is not valid is not sent.
    virtual void SignalAuditTrailEvent(std::u16string_view xml) = 0;

    // Only for a frame that offers IExplorerContainer; its explorer view then gets the second text too.
    virtual void SignalExplorerEventA(std::u16string_view first, std::u16string_view second) = 0;
    virtual void SignalExplorerEventB(std::u16string_view first, std::u16string_view second) = 0;
    virtual void SignalExplorerEventC(std::u16string_view first, std::u16string_view second) = 0;
};
