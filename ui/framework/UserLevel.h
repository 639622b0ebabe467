// The user levels, as the frame application writes them. They are compared exactly.
#pragma once

#include "ui/framework/IUIController.h"

#include <string_view>

namespace UserLevel {
/// May look but not edit.
constexpr std::u16string_view Observer = u"observer";
constexpr std::u16string_view Operator = u"operator";
constexpr std::u16string_view Maintenance = u"maintenance";
constexpr std::u16string_view PlanningEngineer = u"planningEngineer";
} // namespace UserLevel

/// Whether the user may change anything, in the device either. Unlike IsEditable it does not depend on the
/// connection.
inline bool HasRightToEdit(const IUIController& controller) {
    return controller.IsEditAllowed() && controller.GetUserLevel() != UserLevel::Observer;
}
