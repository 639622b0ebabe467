// Classes by their ids.
#pragma once

#include "platform/com/Guid.h"

#include <string>

/// Names a class for this process; a later name for the same id replaces the earlier one.
void RegisterProgID(const CLSID& id, std::u16string progId);

/// The program name registered for a class; a failure and an unchanged text when there is none.
HRESULT ProgIDFromCLSID(const CLSID& id, std::u16string& progId);
