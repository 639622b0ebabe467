#include "ui/online/pages/calibration/SensorTrimPage.h"

#include "ui/framework/controls/fields/EditField.h"
#include "ui/online/pages/calibration/SensorTrimPageDialog.h"

using namespace SensorTrimDialog;
using namespace Transmitter;

/// What tells the two trims apart.
struct SensorTrim {
    DeviceCommand command;
    ParameterId trimPoint;
    std::u16string_view titleKey;
    std::u16string_view applyPressureKey;
    std::u16string_view succeededKey;
    // For the activity log.
    std::u16string_view successKey;
    std::u16string_view cancelKey;
    std::u16string_view failurePrefix;
};

namespace {
constexpr SensorTrim LowerTrim{.command = {132},
                               .trimPoint = hrl_lower_trim_point,
                               .titleKey = u"IDC_LOWERSNRTRIM_GROUP",
                               .applyPressureKey = u"IDC_METHOD_LABEL1",
                               .succeededKey = u"IDC_LOWERSENSORTRIMSUCCEED_LABEL",
                               .successKey = u"ID_LOWERSENSOR_CALIBSUCESS_TEXT",
                               .cancelKey = u"ID_LOWERSENOR_CALIBCANCELED_TEXT",
                               .failurePrefix = u"Lower Sensor Trim Failed. "};
constexpr SensorTrim UpperTrim{.command = {131},
                               .trimPoint = hrl_upper_trim_point,
                               .titleKey = u"IDC_UPPERSNRTRIM_GROUP",
                               .applyPressureKey = u"IDC_METHOD_LABEL2",
                               .succeededKey = u"IDC_UPPERSENSORTRIMSECCEED_LABEL",
                               .successKey = u"ID_UPPERSENSOR_CALIBSUCESS_TEXT",
                               .cancelKey = u"ID_UPPERSENOR_CALIBCANCELED_TEXT",
                               .failurePrefix = u"Upper Sensor Trim Failed. "};

constexpr DeviceCommand ReadPrimaryVariable{1};
constexpr DeviceCommand ReadTrimPoints{130};

// Response codes.
constexpr uint8_t AppliedPressureTooHigh = 9;
constexpr uint8_t AppliedPressureTooLow = 10;
} // namespace

CLowerSensorTrimPage::CLowerSensorTrimPage(const PageContext& context)
    : CSensorTrimPage(context, LowerTrim) {}

CUpperSensorTrimPage::CUpperSensorTrimPage(const PageContext& context)
    : CSensorTrimPage(context, UpperTrim) {}

CSensorTrimPage::CSensorTrimPage(const PageContext& context, const SensorTrim& trim)
    : CPressureWizardPage(context, Dialog,
                          {.stepItems = StepItems,
                           .fields = {&trim.trimPoint, 1},
                           .successKey = trim.successKey,
                           .cancelKey = trim.cancelKey,
                           .failurePrefix = trim.failurePrefix})
    , m_trim(trim) {}

void CSensorTrimPage::BindFields() { Bind(m_trim.trimPoint, TrimPoint); }

void CSensorTrimPage::ShowStart() {
    m_step = Step::Measure;
    SetCaption(Group, m_trim.titleKey);
    ShowStep({{Advice, u"IDC_WARNING_LABEL"},
              {AffectsCalibration, u"IDC_SENSORAFFECT_LABEL"},
              {ApplyPressure, m_trim.applyPressureKey}});
}

void CSensorTrimPage::OnNext() {
    BeginRun();
    if (!IsLinear(primary_output_transfer_function))
        return Refuse(u"IDC_CHANGETOLINER_LABEL");
    if (!DoUnitsAgree())
        return Refuse(u"CALIBRATION_UNITS_DIFFER");
    switch (m_step) {
    case Step::Measure:
        return Measure();
    case Step::EnterPressure:
        return EnterPressure();
    case Step::Trim:
        return Trim();
    }
}

void CSensorTrimPage::OnEnd(Ending ending) {
    EndRun(ending);
    QueueRead(ReadPrimaryVariable);
}

void CSensorTrimPage::Refuse(std::u16string_view reasonKey) {
    StopReadTimer();
    ShowStep({{Obstacle, reasonKey}});
    SetButtons(ButtonSet::Ended);
}

void CSensorTrimPage::Measure() {
    m_step = Step::EnterPressure;
    ShowStep({{MeasuredLabel, u"IDC_CURVAL_STRING"},
              {Measured},
              {MeasuredUnit},
              {PressNextWhenStable, u"IDC_PRESSNEXT_LABEL2"}});
    SetToolTip(DlgItem(Measured), GetText(u"IDC_CURVAL_HELP"));
    WatchPressure();
}

void CSensorTrimPage::ShowPressure(std::u16string_view value, std::u16string_view unit) const {
    SetTextUnlessEdited(DlgItem(Measured), value);
    SetWindowText(DlgItem(MeasuredUnit), unit);
}

/// The entry starts at the measured pressure.
void CSensorTrimPage::EnterPressure() {
    if (!TakeOverPressure(m_trim.trimPoint))
        return;
    m_step = Step::Trim;
    StopReadTimer();
    ShowStep({{TrimPointLabel, u"IDC_ENTERAPPLIEDPRESSUREVALUE_LABEL"},
              {PressNextToTrim, u"IDC_PRESSNEXTREADY_LABEL"}},
             {m_trim.trimPoint});
}

void CSensorTrimPage::Trim() {
    if (TakeEntry(m_trim.trimPoint, TrimPoint.value) &&
        RunCommand(m_trim.command, [this](const CommandOutcome& outcome) { OnTrimmed(outcome); }))
        ShowStep({{InProgress, u"IDC_METHOD_EXECUTION"}});
}

void CSensorTrimPage::OnTrimmed(const CommandOutcome& outcome) {
    if (NeedsReadBack(m_trim.trimPoint, outcome))
        QueueRead(ReadTrimPoints);
    if (outcome.Succeeded()) {
        ShowStep({{Advice, u"IDC_WARNING_FINAL_LABEL"},
                  {Success, m_trim.succeededKey},
                  {RemovePressure, u"IDC_REMOVEPRESSURE_LABEL"}});
        SetButtons(ButtonSet::Ended);
        return LogSuccess();
    }

    if (outcome.responseCode == AppliedPressureTooHigh || outcome.responseCode == AppliedPressureTooLow) {
        m_step = Step::Measure;
        ShowStep({{Failure, u"IDC_PRESSUREDIFFERS_LABEL"}});
        return LogFailure(outcome);
    }
    ShowStep({{Advice, u"IDC_WARNING_FINAL_LABEL"}, {Failure}});
    SetWindowText(DlgItem(Failure), outcome.description);
    SetButtons(ButtonSet::Ended);
    if (outcome.kind == CommandOutcome::Kind::Unconfirmed)
        LogFailure(outcome);
}
