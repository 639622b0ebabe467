#include "ui/pages/records/UserDisplayName.h"

#include "platform/fdt/DtmWords.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/UserLevel.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/pages/DtmServices.h"

namespace {

constexpr std::pair<std::u16string_view, std::u16string_view> NamesOfLevels[] = {
    {UserLevel::PlanningEngineer, u"Planning Engineer"},
    {UserLevel::Observer, u"Observer"},
    {UserLevel::Operator, u"Operator"},
    {UserLevel::Maintenance, u"Maintenance"},
};

bool IsItemTrue(const PageContext& context, std::u16string_view name) {
    const Variant value = GetDtmItem(context.parameterAccess, name);
    return ValueOr(false, [&] { return value.As(VT_BOOL).Get().boolVal != VARIANT_FALSE; });
}

} // namespace

std::u16string UserDisplayName(const PageContext& context, const IUIController& controller) {
    if (IsItemTrue(context, DtmItem::OemUserLevel))
        return u"OEM Service";
    if (IsItemTrue(context, DtmItem::UserLevel))
        return u"Administrator";
    std::u16string userLevel = controller.GetUserLevel();
    for (const auto& [level, name] : NamesOfLevels)
        if (userLevel == level)
            return std::u16string(name);
    return userLevel;
}
