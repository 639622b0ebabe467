// Classes by their ids.
#pragma once

#include "platform/com/Guid.h"

#include <string>

/// The program name registered for a class; E_FAIL-like failure and an unchanged text when there is none.
HRESULT ProgIDFromCLSID(const CLSID& id, std::u16string& progId);
