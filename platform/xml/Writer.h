// Writing nodes as XML text.
#pragma once

#include "platform/xml/Tree.h"

#include <string>

namespace Xml {

/// Declares every namespace that the names need and that the text does not declare yet.
std::u16string Write(const Node& node);

} // namespace Xml
