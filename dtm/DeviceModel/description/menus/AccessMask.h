// The roles that may see a menu item. An item is shown when its mask and the user's share a bit.
#pragma once

#include "dtm/DeviceModel/description/UserRights.h"

#include <cstdint>

namespace Access {
enum Role : uint32_t {
    Observer = 1,
    Operator = 2,
    Maintenance = 4,
    PlanningEngineer = 8,
    OemService = 16,
    Administrator = 32,
};
inline constexpr uint32_t Everyone = 63;
} // namespace Access

/// The mask of a user who has just this role. Each of the four levels includes those below it; OEM service
/// and administrator stand alone. 0 for anything but a single role.
uint32_t GetLevelAccessMask(uint32_t role);
uint32_t GetUserAccessMask(const UserRights& user);
