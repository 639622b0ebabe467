#include "ui/pages/configuration/OutputAlarmPage.h"

#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/configuration/OutputAlarmPageDialog.h"

using namespace OutputAlarmDialog;

COutputAlarmPage::COutputAlarmPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions) {}

void COutputAlarmPage::BindParameters() {
    Bind<CFdtComboBoxControl>(Transmitter::analog_alarm_code, AlarmDirection);
}
