// What the class store holds of a control, beyond what it holds of every class.
#pragma once

#include "platform/com/Registry.h"

#include <vector>

/// For ComClass::furtherValues, which does not own them. The bitmap is a resource of the module.
std::vector<RegistryValue> ControlRegistryValues(int32_t toolboxBitmap);
