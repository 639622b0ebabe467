// What the loop test and the D/A trim share: fixing the loop current, and getting it released again.
#pragma once

#include "ui/online/pages/commands/CommandPage.h"

/// Page is CCommandPage or CWizardPage.
///
/// The transmitter's status bit comes only with a reply, too late for a command that is still queued or whose
/// reply was lost. So the page also remembers its own request until a release is confirmed.
template <class Page>
class CLoopCurrentPage : public Page {
protected:
    using OnOutcome = typename Page::OnOutcome;
    using Page::Page;

    bool IsPointToPoint() const;
    /// False in multidrop mode, where the current is always fixed and no command releases it.
    bool DeviceReportsFixed() const;
    bool IsFixedByPage() const { return m_fixedByPage; }
    bool NeedsRelease() const { return m_fixedByPage || DeviceReportsFixed(); }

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
    bool QueueRelease(OnOutcome done);
    void WarnStillFixed(std::u16string_view reason) const;

    bool m_fixedByPage = false;
};
