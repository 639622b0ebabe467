// The user levels, as the frame application writes them. They are compared exactly.
#pragma once

#include <string_view>

namespace UserLevel {
/// May look but not edit.
constexpr std::u16string_view Observer = u"observer";
constexpr std::u16string_view Operator = u"operator";
constexpr std::u16string_view Maintenance = u"maintenance";
constexpr std::u16string_view PlanningEngineer = u"planningEngineer";
} // namespace UserLevel
