// What the loop test and the D/A trim share: fixing the loop current, and getting it released again.
#pragma once

#include "ui/online/pages/commands/CommandPage.h"
#include "ui/online/pages/loop/ILoopTestView.h"

/// Page is CCommandPage or CWizardPage. The loop test page remembers for both whether a release is due, so
/// either can make up for a release that the other could not get through.
template <class Page>
class CLoopCurrentPage : public Page {
protected:
    using OnOutcome = typename Page::OnOutcome;
    using Page::Page;

    bool IsPointToPoint() const;
    /// False in multidrop mode, where the current is always fixed and no command releases it.
    bool DeviceReportsFixed() const;
    /// A current that somebody else has fixed is released only by a user who may edit.
    bool NeedsRelease() const;

    /// Like RunCommand.
    [[nodiscard]] bool FixCurrent(double milliamperes, OnOutcome done);
    /// Locks the buttons and the tree until the release has ended, however it ends. Then `done` runs, and the
    /// user is warned unless the transmitter has confirmed it.
    void ReleaseCurrent(OnOutcome done);
    /// Queues a command that carries 0 in the parameter, at the cost of waiting reads if the queue is full.
    bool QueueWithZero(DeviceCommand command, Transmitter::ParameterId parameter, OnOutcome done = {});
    /// For what has to reach the transmitter while the current is still fixed.
    virtual void QueueBeforeRelease() {}

    /// Releases the current when the control closes. An override calls this one last.
    void OnPageNotify(int32_t kind, std::u16string_view text) override;

private:
    ILoopTestView& LoopTest() const;
    bool QueueRelease(OnOutcome done);
    void WarnStillFixed(std::u16string_view reason) const;
};
