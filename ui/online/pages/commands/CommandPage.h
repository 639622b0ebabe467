// The base of the pages that make the transmitter do something.
#pragma once

#include "platform/fdt/UserMessage.h"
#include "ui/online/pages/commands/DeviceCommand.h"
#include "ui/pages/ActionId.h"
#include "ui/pages/DevicePage.h"

#include <functional>
#include <optional>
#include <vector>

/// The DTM runs a command on its worker, reports the reply if a usable one came, and then the end of the
/// command. Replies to cyclic reads and to other pages arrive in between; this class picks out the page's
/// own.
///
/// The frame may close the control while a message or question is open. After an operation that has told the
/// user why it answers false, and after Warn or Tell, return without touching the page.
class CCommandPage : public CDevicePage {
public:
    void OnNotify(int32_t kind, std::u16string_view text) final;

protected:
    using OnOutcome = std::function<void(const CommandOutcome&)>;

    using CDevicePage::CDevicePage;

    /// A button that the edit model hands to the active page.
    virtual void OnAction(ActionId action) = 0;
    /// Every notification, after OnAction and the outcome of a command have run.
    virtual void OnPageNotify(int32_t /*kind*/, std::u16string_view /*text*/) {}

    // Commands

    /// Queues the command with the values that the page has written so far, and disables the action buttons.
    /// At its end they are enabled again and `done` runs, once. When the DTM does not accept the command,
    /// nothing is locked and the user is told; so show the progress and lock the tree only after true.
    [[nodiscard]] bool RunCommand(DeviceCommand command, OnOutcome done);
    /// The same without locks and message. Commands end in the order in which they were queued. Keep the
    /// tree locked until then: a page that is not active may miss the end.
    [[nodiscard]] bool QueueCommand(DeviceCommand command, OnOutcome done = {});
    /// Whether a command of the two operations above has yet to end.
    bool IsCommandPending() const { return !m_pending.empty(); }
    /// For a command that only reads: nobody waits for it.
    void QueueRead(DeviceCommand command) const;
    void QueueRead(ParameterId parameter) const;
    /// Makes room in the DTM's queue, also when that is full.
    void DropWaitingReads() const;

    // Values

    /// Call it before a run checks or writes anything. True when no other page holds unapplied edits.
    /// Otherwise it asks whether to apply or discard them, and the user starts again afterwards.
    [[nodiscard]] bool SettlePendingEdits();
    /// The number in the edit that is bound to the parameter; the DTM holds it afterwards. Empty when the
    /// entry is in error: the user is told, and the keyboard is back in the edit.
    [[nodiscard]] std::optional<double> TakeEntry(ParameterId parameter, int editItem) const;
    /// The DTM's objection; empty when it took the value.
    std::u16string WriteValue(ParameterId parameter, std::u16string_view value) const;
    /// False, and the user is told, when the DTM objects.
    [[nodiscard]] bool WriteOrWarn(ParameterId parameter, std::u16string_view value) const;
    /// Empty unless the whole text is a finite number.
    static std::optional<double> ToNumber(std::u16string_view text);

    // The frame and the other pages

    void EnableButtons(bool enable) const;
    void EnableNavigation(bool enable) const;
    void PauseTrend() const;
    void ResumeTrend() const;
    /// The type is one of ActivityType.
    void LogActivity(std::u16string_view type, std::u16string_view activity) const;

    void Warn(std::u16string_view text) const;
    void Tell(MessageType type, std::u16string_view title, std::u16string_view text) const;
    /// Empty when the page has been closed meanwhile.
    [[nodiscard]] std::optional<UserAnswer> Ask(MessageType type, std::u16string_view title,
                                                std::u16string_view text, Buttons buttons,
                                                Button defaultButton) const;

private:
    struct Pending {
        DeviceCommand command;
        OnOutcome done;
        std::optional<CommandOutcome> reply = {};
    };

    bool Request(EditSessionAction action, std::u16string_view data = {}) const;
    void OnReply(std::u16string_view responseCodeInfo);
    void OnCommandEnded(std::u16string_view request);
    void OnWritesEnded(int32_t kind);

    /// Oldest first.
    std::vector<Pending> m_pending;
    /// The page has asked the DTM to apply the pending edits, and holds the locks until that has ended.
    bool m_applying = false;
};
