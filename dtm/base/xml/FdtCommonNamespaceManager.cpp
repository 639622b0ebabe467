#include "dtm/base/xml/FdtCommonNamespaceManager.h"

namespace {
struct Prefix {
    std::u16string_view prefix;
    std::u16string_view uri;
};

constexpr Prefix FdtPrefixes[] = {
    {u"fdt", u"x-schema:FDTDataTypesSchema.xml"},          {u"dtmInfo", u"x-schema:DTMInformationSchema.xml"},
    {u"fdtvers", u"x-schema:DTMInformationSchema.xml"},    {u"dtminfo", u"x-schema:DTMInformationSchema.xml"},
    {u"fdtinfo", u"x-schema:DTMInformationSchema.xml"},    {u"appId", u"x-schema:FDTApplicationIdSchema.xml"},
    {u"fdtappid", u"x-schema:FDTApplicationIdSchema.xml"}, {u"func", u"x-schema:DTMFunctionsSchema.xml"},
    {u"ops", u"x-schema:FDTOperationPhaseSchema.xml"},
};
} // namespace

CFdtCommonNamespaceManager::CFdtCommonNamespaceManager() {
    for (const auto& [prefix, uri] : FdtPrefixes)
        m_prefixes.AddNamespace(prefix, uri);
}
