// The second satellite library. A DTM registers it together with the first and doesn't start when that fails,
// but creates no class of it.
#include "platform/com/Module.h"

namespace {
const ComModule satellite{.name = u"KelvaneSatellite_02", .classes = {}};
} // namespace

EXPORT_COM_MODULE(satellite)
