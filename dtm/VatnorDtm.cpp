// The DTM's module: its one class and its four entry points.
#include "dtm/core/DTMCore.h"
#include "platform/com/Module.h"

namespace {

// Frames and stored projects know the ProgID in this spelling.
const ComClass classes[] = {{.id = CLSID_DTMCore,
                             .progId = u"VantorDtm.DTMCore",
                             .description = u"DTMCore Class",
                             .factory = ClassFactory<CDTMCore>::Create}};

const ComModule vatnorDtm{.name = u"VatnorDtm",
                          .appId = MakeGuid("6D1F7B52-93C4-4E0A-B7D8-2A5C41E9F306"),
                          .typeLibrary = MakeGuid("80D4DDE6-B0EE-430B-B898-19A919E79028"),
                          .classes = classes};

} // namespace

EXPORT_COM_MODULE(vatnorDtm)
