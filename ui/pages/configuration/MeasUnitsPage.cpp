#include "ui/pages/configuration/MeasUnitsPage.h"

#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/configuration/MeasUnitsPageDialog.h"

using namespace MeasUnitsDialog;

CMeasUnitsPage::CMeasUnitsPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions) {}

void CMeasUnitsPage::BindParameters() {
    Bind<CFdtComboBoxControl>(Transmitter::primary_units, PrimaryUnits);
    Bind<CFdtComboBoxControl>(Transmitter::secondary_units, SecondaryUnits);
}
