#include "ui/pages/model/ControlRegistration.h"

#include "ui/framework/utilities/GlobalUtilities.h"

namespace {
enum OleStatus : uint32_t {
    OLEMISC_RECOMPOSEONRESIZE = 0x1,
    OLEMISC_CANTLINKINSIDE = 0x10,
    OLEMISC_INSIDEOUT = 0x80,
    OLEMISC_ACTIVATEWHENVISIBLE = 0x100,
    OLEMISC_SETCLIENTSITEFIRST = 0x20000,
};
} // namespace

std::vector<RegistryValue> ControlRegistryValues(int32_t toolboxBitmap) {
    constexpr uint32_t status = OLEMISC_RECOMPOSEONRESIZE | OLEMISC_CANTLINKINSIDE | OLEMISC_INSIDEOUT |
                                OLEMISC_ACTIVATEWHENVISIBLE | OLEMISC_SETCLIENTSITEFIRST;
    return {
        {u"Control", u"", u""},
        {u"ToolboxBitmap32", u"", u"%MODULE%, " + CGlobalUtilities::ULongToString(toolboxBitmap)},
        {u"MiscStatus", u"", u"0"},
        {u"MiscStatus\\1", u"", CGlobalUtilities::ULongToString(status)},
        {u"Version", u"", u"1.0"},
    };
}
