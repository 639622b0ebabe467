// The user for whom a layout or a document is made.
#pragma once

#include "dtm/documents/FdtTexts.h"

/// A copy of what the frame's user information says, so that any thread may hold it.
struct UserRights {
    UserLevel level = UserLevel::Observer;
    bool administrator = false;
    bool oemService = false;
};
