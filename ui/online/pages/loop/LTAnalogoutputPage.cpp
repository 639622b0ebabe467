#include "ui/online/pages/loop/LTAnalogoutputPage.h"

#include "platform/windows/controls/Button.h"
#include "platform/windows/controls/ComboBox.h"
#include "platform/xml/Dom.h"
#include "ui/framework/UserLevel.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/controls/displays/FdtButtonControl.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/online/pages/loop/LTAnalogoutputPageDialog.h"
#include "ui/pages/PageNotification.h"
#include "ui/pages/records/ActivityLogPage.h"

#include <cmath>

using namespace LoopTestDialog;

namespace {
/// In mA. Less reads "0.0", which asks the transmitter to release the current.
constexpr double SmallestEntry = 0.05;
} // namespace

CLTAnalogoutputPage::CLTAnalogoutputPage(const PageContext& context)
    : CLoopCurrentPage(context, Dialog) {}

void CLTAnalogoutputPage::BindControls() {
    Bind(Transmitter::analog_value, LoopCurrent);
    const CComboBox entry(DlgItem(Entry));
    entry.AddString(u"4");
    entry.AddString(u"20");
    entry.SetCurSel(0);
    SetFieldName(entry.Handle(), GetWindowText(DlgItem(EntryLabel)));
    SetWindowText(DlgItem(Advice), GetText(u"LOOP_TEST_ADVICE"));
    SetToolTip(DlgItem(EntryLabel), GetText(u"Analog_Overide_Dup_Help"));
    BindButton(OverrideBox, ID_ACTION_OVERRIDE_OUTPUT).SetTag(TagOf(Transmitter::Dup_Analog_OverrideCheck));
    RefreshControls();
}

void CLTAnalogoutputPage::OnPageNotify(int32_t kind, std::u16string_view text) {
    EnableWindow(DlgItem(Entry), GetUIController()->IsEditable());
    CLoopCurrentPage::OnPageNotify(kind, text);
}

void CLTAnalogoutputPage::OnAction(ActionId action) {
    if (IsCommandPending())
        return;
    // Who has lost the right to edit meanwhile can only release the current.
    const bool ticked = HasRightToEdit(*GetUIController()) && CButton(DlgItem(OverrideBox)).GetCheck();
    // A refused override keeps the tree locked when the transmitter reports a fixed current.
    const bool locked = !IsWindowEnabled(GetUIController()->GetNavigationArea()->GetHwnd());
    if (action == ID_ACTION_APPLY && ticked)
        StartOverride();
    else if (action == ID_ACTION_APPLY || (action == ID_ACTION_CANCEL && (ticked || m_releaseDue || locked)))
        EndOverride();
}

void CLTAnalogoutputPage::StartOverride() {
    if (!SettlePendingEdits())
        return;
    if (!IsPointToPoint())
        return Tell(MessageType::Information, GetText(u"ID_MULTIDROP_TITLE"),
                    GetText(u"ID_MULTIDROP_MESSAGE"));
    const std::optional<double> current = ToNumber(GetWindowText(DlgItem(Entry)));
    if (!current || std::abs(*current) < SmallestEntry)
        return Tell(MessageType::Exclamation, u"Vantor", GetText(u"ID_INVALIDINPUT_MESSAGE"));

    if (!FixCurrent(*current, [this](const auto& outcome) { OnOverrideStarted(outcome); }))
        return;
    EnableNavigation(false);
    PauseTrend();
    QueueRead(Transmitter::xmtr_specific_status_1);
    NotifyView(View::DeviceStatus, PageNotification::ShowDeviceStatus);
}

void CLTAnalogoutputPage::OnOverrideStarted(const CommandOutcome& outcome) {
    if (outcome.Succeeded())
        return LogActivity(ActivityType::Configuration, u"Analog Override succeed.");
    const bool refused = outcome.kind == CommandOutcome::Kind::Refused;
    EnableNavigation(refused && !DeviceReportsFixed());
    ResumeTrend();
    LogActivity(ActivityType::Configuration, u"Analog Override" + outcome.description);
    ShowFailure();
    // The DTM itself shows a refusal.
    if (!refused)
        Warn(GetText(u"LOOP_TEST_UNCONFIRMED") + u"\n\n" + outcome.description);
}

void CLTAnalogoutputPage::EndOverride() {
    ResumeTrend();
    if (NeedsRelease())
        ReleaseCurrent([this](const auto& outcome) { OnOverrideEnded(outcome); });
    else // The transmitter may have left the mode by itself, with a restart.
        EnableNavigation(true);
}

/// The DTM logs what has become of the current, since the page may be gone by then.
void CLTAnalogoutputPage::OnOverrideEnded(const CommandOutcome& outcome) {
    CButton(DlgItem(OverrideBox)).SetCheck(false);
    if (!outcome.Succeeded())
        return ShowFailure();
    QueueRead(Transmitter::analog_value);
    RefreshControls();
}

void CLTAnalogoutputPage::ShowFailure() {
    QueueRead(Transmitter::analog_value);
    RefreshAsAvailable();
}

/// A refusal carries no current, so the DTM calls it unavailable. The field keeps the last one until the
/// read.
void CLTAnalogoutputPage::RefreshAsAvailable() {
    const IXMLDOMDocument2 viewData = CGlobalUtilities::LoadXMLFromString(GetViewData());
    for (IXMLDOMNode control : viewData.selectNodes(u"//*[@available='0']"))
        control.setAttribute(u"available", u"1");
    UpdateFromXml(viewData.xml());
}
