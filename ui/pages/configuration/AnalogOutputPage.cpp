#include "ui/pages/configuration/AnalogOutputPage.h"

#include "ui/pages/configuration/AnalogOutputPageDialog.h"

using namespace AnalogOutputDialog;

CAnalogOutputPage::CAnalogOutputPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions, DuringTrend::Refresh) {}

void CAnalogOutputPage::BindParameters() {
    BindLoopCurrent(LoopCurrent);
    Bind(Transmitter::primary_lower_range_value, LowerRangeValue);
    Bind(Transmitter::primary_upper_range_value, UpperRangeValue);
    if (IsOnlineControl())
        RefreshControls();
}
