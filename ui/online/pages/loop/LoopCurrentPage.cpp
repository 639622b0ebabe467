#include "ui/online/pages/loop/LoopCurrentPage.h"

#include "ui/framework/UserLevel.h"
#include "ui/online/pages/commands/WizardPage.h"
#include "ui/online/pages/status/StatusLights.h"
#include "ui/pages/PageNotification.h"

namespace {
/// A current of 0 leaves the mode.
constexpr DeviceCommand FixedCurrentMode{40};
constexpr uint8_t OutputFixedBit = 0x08;
constexpr std::u16string_view NotSent = u"LOOP_RELEASE_NOT_SENT";
} // namespace

template <class Page>
bool CLoopCurrentPage<Page>::IsPointToPoint() const {
    return this->ValueOf(Transmitter::polling_address) == u"0";
}

template <class Page>
bool CLoopCurrentPage<Page>::DeviceReportsFixed() const {
    return IsPointToPoint() && (StatusByte(this->ValueOf(Transmitter::device_status)) & OutputFixedBit) != 0;
}

template <class Page>
bool CLoopCurrentPage<Page>::NeedsRelease() const {
    return LoopTest().IsReleaseDue() || (HasRightToEdit(*this->GetUIController()) && DeviceReportsFixed());
}

template <class Page>
bool CLoopCurrentPage<Page>::FixCurrent(double milliamperes, OnOutcome done) {
    const auto ended = [this, before = LoopTest().IsReleaseDue(),
                        done = std::move(done)](const CommandOutcome& outcome) {
        if (outcome.kind == CommandOutcome::Kind::Refused)
            LoopTest().SetReleaseDue(before);
        done(outcome);
    };
    if (!this->WriteOrWarn(Transmitter::analog_value_Override, Variant(milliamperes).Text()) ||
        !this->RunCommand(FixedCurrentMode, ended))
        return false;
    LoopTest().SetReleaseDue(true);
    return true;
}

template <class Page>
void CLoopCurrentPage<Page>::ReleaseCurrent(OnOutcome done) {
    const auto ended = [this, done = std::move(done)](const CommandOutcome& outcome) {
        // Unconfirmed, it is tried again when the control closes, whichever page is shown by then.
        LoopTest().SetReleaseDue(!outcome.Succeeded());
        this->EnableButtons(true);
        this->EnableNavigation(true);
        done(outcome);
        if (!outcome.Succeeded())
            WarnStillFixed(outcome.description);
    };
    if (!QueueRelease(ended))
        return ended({.description = this->GetText(NotSent)});
    this->EnableButtons(false);
    this->EnableNavigation(false);
}

template <class Page>
void CLoopCurrentPage<Page>::OnPageNotify(int32_t kind, std::u16string_view text) {
    Page::OnPageNotify(kind, text);
    if (kind != PageNotification::ControlReleased)
        return;
    // A current that another master has fixed is only the business of the page that the user has open.
    if ((this->IsActiveView() ? NeedsRelease() : LoopTest().IsReleaseDue()) && !QueueRelease({}))
        WarnStillFixed(this->GetText(NotSent));
}

template <class Page>
ILoopTestView& CLoopCurrentPage<Page>::LoopTest() const {
    return dynamic_cast<ILoopTestView&>(*this->GetUIController()->FindView(View::LoopTest));
}

template <class Page>
bool CLoopCurrentPage<Page>::QueueRelease(OnOutcome done) {
    LoopTest().SetReleaseDue(true);
    // The DTM sends nothing after a failed identity check, even if only the line was dead. Asking for this
    // item makes it check again.
    this->GetDtmItem(DtmItem::IsIdentityCheckNeeded);
    QueueBeforeRelease();
    return QueueWithZero(FixedCurrentMode, Transmitter::analog_value_Override, std::move(done));
}

template <class Page>
bool CLoopCurrentPage<Page>::QueueWithZero(DeviceCommand command, Transmitter::ParameterId parameter,
                                           OnOutcome done) {
    // With its old value the command would do the opposite of what is meant.
    if (!this->WriteValue(parameter, u"0.0").empty())
        return false;
    if (this->QueueCommand(command, done))
        return true;
    this->DropWaitingReads();
    return this->QueueCommand(command, std::move(done));
}

template <class Page>
void CLoopCurrentPage<Page>::WarnStillFixed(std::u16string_view reason) const {
    // The DTM's warning names the transmitter. It has none when somebody else has fixed the current.
    std::u16string warning = this->GetDtmItem(DtmItem::FixedLoopCurrent).Text();
    if (warning.empty())
        warning = this->GetText(u"LOOP_NOT_RELEASED");
    this->Warn(warning + u"\n\n" + std::u16string(reason));
}

template class CLoopCurrentPage<CCommandPage>;
template class CLoopCurrentPage<CWizardPage>;
