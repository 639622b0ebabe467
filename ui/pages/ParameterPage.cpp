#include "ui/pages/ParameterPage.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/NotificationKind.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/ValueFormats.h"

namespace {
constexpr double DampingSeconds[] = {0, 0.25, 0.5, 1, 2, 4, 8, 16, 32};
constexpr std::u16string_view DifferentialPressureFamily = u"RTQ";

/// A transfer sends these by the dozen, and none of them says that a value has changed.
bool IsStatusOnly(int32_t kind) {
    return kind == DTMInfoChanged || kind == ConsistencyProgress || kind == CommunicationStatusReceived;
}
} // namespace

void CParameterPage::BindControls() {
    BindParameters();
    SetCaptions();
}

void CParameterPage::OnNotify(int32_t kind, std::u16string_view /*text*/) {
    const bool active = IsActiveView();
    if (!active && IsStatusOnly(kind))
        return;
    if (m_duringTrend == DuringTrend::Refresh || !IsTrendRecording())
        RefreshControls();
    if (!active)
        return;
    // The language may have changed.
    SetCaptions();
    ApplyRules();
}

void CParameterPage::SetCaptions() const {
    for (const auto& [item, key] : m_captions)
        SetCaption(item, key);
}

void CParameterPage::BindDampingList(const ItemRow& row) {
    CChoiceCollection choices;
    for (const double seconds : DampingSeconds) {
        const std::u16string text = CConversions::double_to_string(seconds);
        choices.Add({text, text});
    }
    auto& list = Bind<CFdtComboBoxControl>(Transmitter::primary_damping_value, row);
    list.SetChoices(choices);
    list.SetValueFormat(ValueFormats::PlainNumber);
}

bool CParameterPage::IsDifferentialPressureModel() const {
    return ValueOf(Transmitter::modelcode).starts_with(DifferentialPressureFamily);
}
