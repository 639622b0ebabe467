// Follows the DTM's identity check and its reading of the transmitter, the consistency upload.
#pragma once

#include <cstdint>
#include <string_view>

class CConsistencyView;
class CEditModel;

/// When the control opens, the proxy asks for both checks, shows their progress in place of the pages and
/// keeps the tree locked until they end. The DTM repeats them by itself, before any request, whenever it no
/// longer trusts its online values; such a check may fall into the middle of whatever the user does.
class CConsistencyUploaderProxy {
public:
    enum class State { Idle, Waiting, Running };

    explicit CConsistencyUploaderProxy(CEditModel& model)
        : m_model(model) {}

    /// False when no check is needed, and the pages can be used at once.
    bool RunStartupChecks();
    /// True when the notification was meant for the proxy. It may show a message.
    bool OnUpdateUI(int32_t kind, std::u16string_view text);
    /// For checks whose end will not be reported: their request was dropped, or they are no longer needed.
    void AbandonStartupChecks();

    State GetState() const { return m_state; }
    /// From the construction until the user gets the pages.
    bool IsStartingUp() const { return m_startingUp; }
    /// From a failed check or upload until an upload succeeds. Every request to the DTM starts both again.
    bool HasFailed() const { return m_failed; }

private:
    bool IsNeeded(std::u16string_view item) const;
    void OnIdentityCheckEnded(std::u16string_view result);
    void OnUploadEnded(std::u16string_view result);
    /// False when the attempt before this one had failed, too.
    bool NoteOutcome(bool success);
    void FinishCheck();
    void RestoreUserInterface();
    void ShowStep(std::u16string_view text) const;
    CConsistencyView& ProgressView() const;

    CEditModel& m_model;
    State m_state = State::Idle;
    bool m_startingUp = true;
    bool m_uploadNeeded = true;
    bool m_failed = false;
};
