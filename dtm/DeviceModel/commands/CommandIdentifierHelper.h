// Command identifiers in documents.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"

#include <string_view>

class CCommandIdentifierHelper {
public:
    /// Reads a `CommandIdentifier` element. Errors: ElementNotFound for a text without one, those of the XML
    /// loader, and std::runtime_error for numbers above 255.
    static CCommandIdentifier Parse(std::u16string_view xml);
};
