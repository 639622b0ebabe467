// The module of the offline user interface: its classes and its four entry points.
#include "platform/com/Module.h"
#include "ui/offline/PressureConfig.h"
#include "ui/pages/model/ControlRegistration.h"
#include "ui/pages/sample/Htm.h"

namespace {

constexpr HtmIds htmIds{.classId = MakeGuid("416A142C-AF38-4F83-84D0-91F64708ED8D"),
                        .htm = MakeGuid("FC608408-E267-42C4-A9DB-F96DEC6F56FD"),
                        .htmUI = MakeGuid("5709FE1D-A5E0-4961-A806-568E1ACEA90F"),
                        .toolboxBitmap = 120};

const std::vector<RegistryValue> pressureConfigValues = ControlRegistryValues(102);

const ComClass classes[] = {
    {.id = CLSID_PressureConfig,
     .progId = CPressureConfig::ProgId,
     .description = u"VANTOROFFLINEGUI.PressureConfig Class",
     .factory = ClassFactory<CPressureConfig>::Create,
     .furtherValues = pressureConfigValues},
    CHtm<htmIds>::Class(u"VANTOROFFLINEGUI.Htm"),
};

const ComModule offlineModule{.name = u"VANTOROFFLINEGUI",
                              .appId = MakeGuid("7CD885DF-A648-46E1-87E8-841FBCC1A831"),
                              .typeLibrary = MakeGuid("EC7DC42D-F3E4-4532-8D3F-6B4CF5D13DD2"),
                              .classes = classes};

} // namespace

EXPORT_COM_MODULE(offlineModule)
