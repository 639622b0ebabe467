// The English texts of the error codes, used when the current language has none.
#pragma once

#include "dtm/base/ErrorCode.h"

#include <string_view>

/// "_not_found_" for a code that is not the DTM's.
std::u16string_view DefaultErrorText(ErrorCode code);
