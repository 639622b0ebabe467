// The module of the online user interface: its classes and its four entry points.
#include "platform/com/Module.h"
#include "ui/online/PressureConfigView.h"
#include "ui/pages/model/ControlRegistration.h"
#include "ui/pages/sample/Htm.h"

namespace {

constexpr HtmIds htmIds{.classId = MakeGuid("2D2D1212-31FC-4577-AC18-3B760CF5499C"),
                        .htm = MakeGuid("368E5515-D52B-4264-881D-9AA89DBFF3D7"),
                        .htmUI = MakeGuid("00E17FA8-8944-47DB-8A3C-120ECB0C5BC8"),
                        .toolboxBitmap = 112};

const std::vector<RegistryValue> pressureConfigViewValues = ControlRegistryValues(102);

const ComClass classes[] = {
    {.id = CLSID_PressureConfigView,
     .progId = CPressureConfigView::ProgId,
     .description = u"PressureConfigView Class",
     .factory = ClassFactory<CPressureConfigView>::Create,
     .furtherValues = pressureConfigViewValues},
    CHtm<htmIds>::Class(u"VANTORDTMGUI.Htm"),
};

const ComModule onlineModule{.name = u"VANTORDTMGUI",
                             .appId = MakeGuid("3E529E18-E006-414F-AE57-9079B897F010"),
                             .typeLibrary = MakeGuid("00F8371E-30EE-4AAB-9526-7EC389B7E82F"),
                             .classes = classes};

} // namespace

EXPORT_COM_MODULE(onlineModule)
