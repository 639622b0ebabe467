// Finding nodes by a pattern.
#pragma once

#include "platform/xml/Tree.h"

#include <string_view>
#include <vector>

namespace Xml {

/// In document order, each node once.
std::vector<Node*> Select(Node& from, std::u16string_view pattern);

} // namespace Xml
