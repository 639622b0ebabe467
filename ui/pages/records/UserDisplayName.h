// How the activity log and the report name the present user.
#pragma once

#include "ui/pages/PageContext.h"

#include <string>

class IUIController;

/// OEM service or administrator if the frame has granted these rights, in this order; else the user level.
std::u16string UserDisplayName(const PageContext& context, const IUIController& controller);
