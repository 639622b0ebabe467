// How the user interfaces hear that a status value of the DTM changed.
#pragma once

#include "dtm/documents/IUIManager.h"
#include "platform/fdt/NotificationKind.h"

#include <string>

/// Queues a `DTMInfo` element with one attribute. The value is one of the DTM's own words, and is not
/// escaped.
inline void NotifyDTMInfo(IUIManager& userInterfaces, std::u16string_view attribute,
                          std::u16string_view value) {
    userInterfaces.NotifyAll(
        DTMInfoChanged,
        std::u16string(u"<DTMInfo ").append(attribute).append(u"='").append(value).append(u"' />"));
}
