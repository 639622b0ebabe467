#include "ui/pages/ParameterPage.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/NotificationKind.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/ValueFormats.h"

namespace {
constexpr double DampingSeconds[] = {0, 0.25, 0.5, 1, 2, 4, 8, 16, 32};
constexpr std::u16string_view DifferentialPressureFamily = u"RTQ";
} // namespace

void CParameterPage::BindControls() {
    BindParameters();
    SetCaptions();
}

void CParameterPage::OnNotify(int32_t kind, std::u16string_view text) {
    const bool active = IsActiveView();
    if (!active && !MayChangeState(kind, text))
        return;
    if (m_duringTrend == DuringTrend::Refresh || !IsTrendRecording())
        RefreshControls();
    if (!active)
        return;
    // The language may have changed.
    SetCaptions();
    ApplyRules();
}

bool CParameterPage::MayChangeState(int32_t kind, std::u16string_view text) const {
    switch (kind) {
    case DTMInfoChanged:
    case ConsistencyProgress:
    case CommunicationStatusReceived:
        return false;
    case ParameterReceived:
        return FindControlByTag(text) != nullptr;
    case ResponseCodeReceived:
        // A missing value that arrives unchanged has no notification of its own.
        return FindField([](const CFieldControl& field) { return !field.IsAvailable(); }) != nullptr;
    default:
        return true;
    }
}

const CFieldControl* CParameterPage::FindEdit() const {
    return FindField([](const CFieldControl& field) { return field.IsModified(); });
}

const CFieldControl* CParameterPage::FindErrorThatUserCanCorrect() const {
    return FindField([](const CFieldControl& field) {
        return field.GetState() == ControlState::Error && !field.WasRefused() && field.IsEditable() &&
               !field.IsReadOnly() &&
               (GetWindowStyle(field.Handle()) & (WS_VISIBLE | WS_DISABLED)) == WS_VISIBLE;
    });
}

const CFieldControl* CParameterPage::FindField(bool (*matches)(const CFieldControl&)) const {
    for (int32_t id = 1; const auto* field = dynamic_cast<CFieldControl*>(FindControlById(id)); ++id)
        if (matches(*field))
            return field;
    return nullptr;
}

void CParameterPage::SetCaptions() const {
    for (const auto& [item, key, offlineKey] : m_captions)
        SetCaption(item, IsOnlineControl() || offlineKey.empty() ? key : offlineKey);
}

void CParameterPage::BindLoopCurrent(ItemRow row) {
    if (!IsOnlineControl())
        row.label = 0;
    Bind(Transmitter::analog_value, row);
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
