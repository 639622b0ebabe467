// The first satellite library: it serves the channel dictionary.
#include "dtm/satellites/ChannelDictionary.h"
#include "platform/com/Module.h"

namespace {
const ComClass classes[] = {{.id = CLSID_ChannelDictionary,
                             .description = u"ChannelDictionary Class",
                             .factory = ClassFactory<CChannelDictionary>::Create}};
const ComModule satellite{.name = u"KelvaneSatellite_01", .classes = classes};
} // namespace

EXPORT_COM_MODULE(satellite)
