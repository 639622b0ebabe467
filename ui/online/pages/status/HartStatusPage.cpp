#include "ui/online/pages/status/HartStatusPage.h"

#include "ui/framework/IUIController.h"
#include "ui/online/pages/status/HartStatusPageDialog.h"
#include "ui/pages/records/ActivityLogPage.h"

using namespace HartStatusDialog;

namespace {
constexpr DeviceCommand ResetConfigurationChangedFlag{38};

using Lights = std::span<const StatusLight>;
} // namespace

CHartStatusPage::CHartStatusPage(const PageContext& context)
    : CCommandPage(context, Dialog) {}

void CHartStatusPage::BindControls() {
    BindButton(ResetButton, ID_ACTION_RESET_CHANGED_FLAG);
    // Controls without windows: they put the bytes on the list of what the edit model reads.
    Bind(Transmitter::analog_output_saturated1, {});
    Bind(Transmitter::analog_output_fixed1, {});

    SetCaption(FieldDeviceGroup, u"IDC_FIELDDEVICE_GROUP");
    SetCaption(OutputsGroup, u"IDC_HARTSTATUS_GROUP");
    SetToolTip(DlgItem(ResetButton), GetText(u"IDC_RESETCONFIG_BUTTON"));
    for (const Lights lights : {Lights(FieldDevice), Lights(Saturated), Lights(Fixed)}) {
        for (const StatusLight& light : lights) {
            SetCaption(light.label, light.captionKey);
            SetToolTip(DlgItem(light.label), GetText(light.toolTipKey));
        }
    }
    RefreshIndicators();
}

void CHartStatusPage::OnAction(ActionId action) {
    if (action != ID_ACTION_RESET_CHANGED_FLAG || IsCommandPending())
        return;
    if (RunCommand(ResetConfigurationChangedFlag, [this](const auto& outcome) { OnResetEnded(outcome); }))
        EnableNavigation(false);
}

void CHartStatusPage::OnResetEnded(const CommandOutcome& outcome) const {
    EnableNavigation(true);
    const std::u16string entry = outcome.Succeeded()
                                     ? u"Configuration Flag Reset Succeed"
                                     : u"Configuration Flag Reset Failed. " + outcome.description;
    LogActivity(ActivityType::Configuration, entry);
    // The DTM itself shows a refusal.
    if (outcome.kind == CommandOutcome::Kind::Unconfirmed)
        Warn(entry);
}

void CHartStatusPage::RefreshIndicators() {
    m_severity = ShowStatusLights(Handle(), FieldDevice, KnownStatus(Describe(Transmitter::device_status)));
    const bool reportsOutputs = ReportsOutputs();
    ShowHartStatusGroup(reportsOutputs);
    if (reportsOutputs)
        m_severity = WorseOf(m_severity, ShowOutputs());
    GetUIController()->ViewStateChanged(View::HartStatus);
}

bool CHartStatusPage::ReportsOutputs() const {
    return ValueOf(Transmitter::transmitter_revision) == u"3" || ValueOf(Transmitter::device_type) == u"2";
}

void CHartStatusPage::ShowHartStatusGroup(bool shown) const {
    ShowItem(OutputsGroup, shown);
    ShowItem(OutputsDivider, shown);
    for (const Lights lights : {Lights(Saturated), Lights(Fixed)}) {
        for (const StatusLight& light : lights) {
            ShowItem(light.icon, shown);
            ShowItem(light.label, shown);
        }
    }
}

ViewState CHartStatusPage::ShowOutputs() const {
    const std::optional<uint8_t> saturated = KnownStatus(Describe(Transmitter::analog_output_saturated1));
    const std::optional<uint8_t> fixed = KnownStatus(Describe(Transmitter::analog_output_fixed1));
    for (const StatusLight& light : Fixed)
        SetCaption(light.label,
                   (fixed.value_or(0) & light.bit) != 0 ? light.captionKeyWhenSet : light.captionKey);
    return WorseOf(ShowStatusLights(Handle(), Saturated, saturated),
                   ShowStatusLights(Handle(), Fixed, fixed));
}
