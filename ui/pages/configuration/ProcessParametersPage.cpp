#include "ui/pages/configuration/ProcessParametersPage.h"

#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/configuration/ProcessParametersPageDialog.h"

using namespace ProcessParametersDialog;

CProcessParametersPage::CProcessParametersPage(const PageContext& context)
    : CParameterPage(context, context.viewMode == OnlineView ? OnlineDialog : OfflineDialog, Captions) {}

void CProcessParametersPage::BindParameters() {
    Bind<CFdtComboBoxControl>(Transmitter::primary_output_transfer_function, PrimaryMode);
    Bind(Transmitter::varPVUserSqrtValue, PrimaryCutoff);
    Bind(Transmitter::primary_eoff_value, PrimaryOffset);
    Bind(Transmitter::primary_efac_value, PrimaryFlow);
    BindDampingList(Damping);
    Bind<CFdtComboBoxControl>(Transmitter::temp_fail_code, TemperatureFailure);
    Bind<CFdtComboBoxControl>(Transmitter::external_zero_code, ExternalZero);
    Bind(Transmitter::final_assembly_number, AssemblyNumber);
    Bind<CFdtComboBoxControl>(Transmitter::secondary_output_transfer_function, SecondaryMode);
    Bind(Transmitter::varSVUserSqrtValue, SecondaryCutoff);
    Bind(Transmitter::secondary_eoff_value, SecondaryOffset);
    Bind(Transmitter::secondary_efac_value, SecondaryFlow);
    if (IsOnlineControl())
        Bind<CFdtComboBoxControl>(Transmitter::M1_Display, Display);
}

void CProcessParametersPage::ApplyRules() {
    const bool warn = !IsDifferentialPressureModel();
    ShowItem(PrimaryNote, warn);
    ShowItem(SecondaryNote, warn);
}
