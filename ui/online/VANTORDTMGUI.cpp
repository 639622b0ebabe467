// The module of the online user interface: its classes and its four entry points.
#include "platform/com/Module.h"
#include "ui/online/PressureConfigView.h"
#include "ui/pages/model/ControlRegistration.h"

namespace {

const std::vector<RegistryValue> pressureConfigViewValues = ControlRegistryValues(102);

const ComClass classes[] = {
    {.id = CLSID_PressureConfigView,
     .progId = CPressureConfigView::ProgId,
     .description = u"PressureConfigView Class",
     .factory = ClassFactory<CPressureConfigView>::Create,
     .furtherValues = pressureConfigViewValues},
};

const ComModule onlineModule{.name = u"VANTORDTMGUI",
                             .appId = MakeGuid("3E529E18-E006-414F-AE57-9079B897F010"),
                             .typeLibrary = MakeGuid("00F8371E-30EE-4AAB-9526-7EC389B7E82F"),
                             .classes = classes};

} // namespace

EXPORT_COM_MODULE(onlineModule)
