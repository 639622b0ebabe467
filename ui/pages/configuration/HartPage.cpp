#include "ui/pages/configuration/HartPage.h"

#include "platform/windows/controls/ComboBox.h"
#include "ui/framework/controls/choices/FdtComboBoxControl.h"
#include "ui/pages/configuration/HartPageDialog.h"

using namespace HartDialog;

CHartPage::CHartPage(const PageContext& context)
    : CParameterPage(context, Dialog, Captions) {}

void CHartPage::BindParameters() {
    Bind<CFdtComboBoxControl>(Transmitter::polling_address, PollingAddress);
    Bind(Transmitter::request_preambles, Preambles);
}

void CHartPage::ApplyRules() {
    // The first entry is address 0, the only one at which the loop current follows the pressure.
    const bool multidrop = CComboBox(DlgItem(PollingAddress.value)).GetCurSel() > 0;
    ShowItem(MultidropNoteGroup, multidrop);
    ShowItem(MultidropNote, multidrop);
}
