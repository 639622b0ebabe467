// The module of the offline user interface: its classes and its four entry points.
#include "platform/com/Module.h"
#include "ui/offline/PressureConfig.h"
#include "ui/pages/model/ControlRegistration.h"

namespace {

const std::vector<RegistryValue> pressureConfigValues = ControlRegistryValues(102);

const ComClass classes[] = {
    {.id = CLSID_PressureConfig,
     .progId = CPressureConfig::ProgId,
     .description = u"VANTOROFFLINEGUI.PressureConfig Class",
     .factory = ClassFactory<CPressureConfig>::Create,
     .furtherValues = pressureConfigValues},
};

const ComModule offlineModule{.name = u"VANTOROFFLINEGUI",
                              .appId = MakeGuid("7CD885DF-A648-46E1-87E8-841FBCC1A831"),
                              .typeLibrary = MakeGuid("EC7DC42D-F3E4-4532-8D3F-6B4CF5D13DD2"),
                              .classes = classes};

} // namespace

EXPORT_COM_MODULE(offlineModule)
