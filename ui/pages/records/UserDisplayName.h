// How the activity log and the report name the present user.
#pragma once

#include "ui/pages/PageContext.h"

#include <string>

class IUIController;

/// The level that the user has unlocked in the DTM, if any; otherwise the level that the frame gave.
std::u16string UserDisplayName(const PageContext& context, const IUIController& controller);
