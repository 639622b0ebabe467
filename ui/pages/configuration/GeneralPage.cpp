#include "ui/pages/configuration/GeneralPage.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/ValueFormats.h"
#include "ui/pages/configuration/GeneralPageDialog.h"

using namespace GeneralDialog;

CGeneralPage::CGeneralPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions) {}

void CGeneralPage::BindParameters() {
    Bind(Transmitter::tag, Tag).SetValueFormat(ValueFormats::Trimmed);
    Bind(Transmitter::primary_lower_range_value, LowerRangeValue);
    Bind(Transmitter::primary_upper_range_value, UpperRangeValue);
    BindDampingList(Damping);
    Bind<CFdtComboBoxControl>(Transmitter::primary_output_transfer_function, Mode);
    Bind(Transmitter::varPVUserSqrtValue, Cutoff);
}

void CGeneralPage::ApplyRules() {
    ShowItem(SquareRootNote, !IsDifferentialPressureModel());

    // Revision 1 of the transmitter can be ranged only while its output is linear.
    const bool linear = IsLinear(Transmitter::primary_output_transfer_function);
    const int32_t revision = CConversions::to_long(ValueOf(Transmitter::transmitter_revision));
    for (const ItemRow& row : {LowerRangeValue, UpperRangeValue})
        EnableWindow(DlgItem(row.value), linear || revision != 1);
}
