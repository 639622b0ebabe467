// The pages of the online control, and the tree that leads to them.
#pragma once

#include "ui/pages/model/NavigationLayout.h"
#include "ui/pages/model/PageTable.h"

/// All pages of the control, in the order of their ids.
std::span<const PageRow> OnlinePages();
std::span<const NavigationRow> OnlineNavigation();

/// The calibrations, which lead the user on with a Next button.
constexpr bool IsWizard(int32_t view) {
    return view == View::ScaledDacTrim || view == View::ZeroTrim || view == View::LowerSensorTrim ||
           view == View::UpperSensorTrim || view == View::PVRerange || view == View::SVRerange;
}
