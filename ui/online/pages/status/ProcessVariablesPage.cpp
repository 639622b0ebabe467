#include "ui/online/pages/status/ProcessVariablesPage.h"

#include "ui/online/pages/status/ProcessVariablesPageDialog.h"

using namespace ProcessVariablesDialog;

CProcessVariablesPage::CProcessVariablesPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions, DuringTrend::Refresh) {}

void CProcessVariablesPage::BindParameters() {
    Bind(Transmitter::primary_value, PrimaryValue);
    Bind(Transmitter::primary_percent_range, PercentOfSpan);
    Bind(Transmitter::secondary_value, SecondaryValue);
    Bind(Transmitter::sensor_temp_value, SensorTemperature);
    Bind(Transmitter::electr_temp_value, ElectronicsTemperature);
    Bind(Transmitter::analog_value, LoopCurrent);
    Bind(Transmitter::primary_lower_range_value, LowerRangeValue);
    Bind(Transmitter::primary_upper_range_value, UpperRangeValue);
    Bind(Transmitter::primary_lower_range_limit, LowerRangeLimit);
    Bind(Transmitter::primary_upper_range_limit, UpperRangeLimit);
    Bind(Transmitter::primary_minimum_span, MinimumSpan);
    RefreshControls();
}
