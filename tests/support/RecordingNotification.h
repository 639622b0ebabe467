// The DTM's signals to the frame, written down: "error: text", "progress 40", "upload 7 succeeded".
#pragma once

#include "dtm/base/IDTMNotification.h"
#include "tests/support/Recorder.h"

// Turns each signal of the DTM into one line of text in the shared Recorder, so that a test can
// compare the whole course of events as a list of strings. The two signals that expect an answer
// return a flag that the test may change beforehand. The bases are virtual, so a larger double
// that also records elsewhere still has one list.
class RecordingNotification : public virtual IDTMNotification, public virtual Recorder {
public:
    using Text = std::u16string_view;

    // Answers the beginning of an audit transaction as well as its end.
    bool auditAccepted = true;
    bool saveAccepted = true;

    void SignalParameterChanged() override { Tell("parameter changed"); }
    // The comma writes the line first and then yields the answer, so a refused request is recorded
    // too.
    bool SignalSaveRequest() override { return Tell("save request"), saveAccepted; }
    void SignalFunctionChanged() override { Tell("function changed"); }
    void SignalFunctionFinished(Text id, bool success) override { TellEnd("function ", id, success); }
    void SingalApplicationClosed(Text id) override { Tell("application closed ", id); }
    void SignalPreparedToRelease() override { Tell("prepared to release"); }
    void SignalScanResponse(Text id, Text response) override { Tell("scan " + ToUtf8(id) + ": ", response); }
    void SignalError(Text message) override { Tell("error: ", message); }
    void SignalOnlineStateChanged(bool online) override { Tell(online ? "online" : "offline"); }
    void SignalPreparedToReleaseCommunication() override { Tell("prepared to release communication"); }
    // The text that comes first is left out. A percentage of 40 gives "progress 40" while the
    // display is shown, and "progress 40 end" otherwise.
    void SignalProgress(Text, int32_t percent, ProgressDisplay display) override {
        Tell("progress " + std::to_string(percent) + (display == ProgressDisplay::Show ? "" : " end"));
    }
    void SignalUploadFinished(Text id, bool success) override { TellEnd("upload ", id, success); }
    void SignalDownloadFinished(Text id, bool success) override { TellEnd("download ", id, success); }
    void SignalPrint(int32_t function, CheckPrintable) override { Tell("print " + std::to_string(function)); }
    bool SignalAuditTrailTransaction(bool start) override {
        return Tell(start ? "audit begins" : "audit ends"), auditAccepted;
    }
    void SignalAuditTrailEvent(Text xml) override { Tell("audit: ", xml); }
    // Only the second text is recorded, here and for the next two events.
    void SignalExplorerEventA(Text, Text second) override { Tell("explorer A: ", second); }
    void SignalExplorerEventB(Text, Text second) override { Tell("explorer B: ", second); }
    void SignalExplorerEventC(Text, Text second) override { Tell("explorer C: ", second); }

private:
    // For "download ", the id 7 and no success the line is "download 7 failed".
    void TellEnd(const std::string& what, Text id, bool success) {
        Tell(what + ToUtf8(id) + (success ? " succeeded" : " failed"));
    }
};
