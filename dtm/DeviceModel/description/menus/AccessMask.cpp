#include "dtm/DeviceModel/description/menus/AccessMask.h"

#include <bit>

uint32_t GetLevelAccessMask(uint32_t role) {
    if (!std::has_single_bit(role) || role > Access::Administrator)
        return 0;
    return role <= Access::PlanningEngineer ? role | (role - 1) : role;
}

uint32_t GetUserAccessMask(const UserRights& user) {
    uint32_t mask = 0;
    if (user.level >= UserLevel::Observer && user.level <= UserLevel::PlanningEngineer)
        mask = GetLevelAccessMask(Access::Observer << static_cast<int32_t>(user.level));
    if (user.administrator)
        mask |= Access::Administrator;
    if (user.oemService)
        mask |= Access::OemService;
    return mask;
}
