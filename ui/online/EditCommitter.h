// What becomes of the user's edits: Apply, OK, Cancel and the question at the close.
#pragma once

#include "platform/threads/Messages.h"

#include <vector>

class CEditModel;
class CViewRefresher;

/// The edits wait in the DTM's online data set. An apply only asks the DTM to write them, so the control is
/// locked until the DTM reports the end of its write pass. When the DTM cannot take the request, the user is
/// told, nothing is locked and the control stays open.
class CEditCommitter {
public:
    CEditCommitter(CEditModel& model, CViewRefresher& refresher)
        : m_model(model)
        , m_refresher(refresher) {}

    void OnApply();
    void OnOk();
    void OnCancel();
    /// The user has done something else since OK or Cancel, so a close is the frame's own again.
    void ForgetCloseRequest() { m_closing = Closing::ByFrame; }
    bool CanClose();

    void OnWritePassStarted();
    void OnWritePassEnded();

private:
    enum class Closing { ByFrame, ByOk, ByCancel };

    bool RequestApply();
    /// False, and the user has been told, when edits for the device stay unwritten.
    bool ApplyIfNeeded();
    bool IsDirty() const;
    bool MayLoseSamples() const;
    bool MayLoseEntries(Closing closing);
    bool SettleEdits(Closing closing);
    void StoreTrendSettings() const;
    void EnableFrame(bool enable) const;

    CEditModel& m_model;
    CViewRefresher& m_refresher;
    Closing m_closing = Closing::ByFrame;
    /// An apply has been requested whose end has not been reported.
    bool m_applying = false;
    /// That apply has something to write.
    bool m_writesEdits = false;
    /// False for a write pass that finds the tree locked, such as a download's in the middle of a loop test.
    /// Whoever took that lock lifts it.
    bool m_lockedFrame = false;
    /// Another view may be active by the end of the write pass.
    std::vector<HWND> m_disabledViews;
};
