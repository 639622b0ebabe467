#include "ui/online/pages/status/StatusLights.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/controls/Static.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/utilities/Guard.h"

#include <algorithm>

namespace {
HICON IconOf(ViewState state) {
    switch (state) {
    case ViewState::DeviceFailure:
        return CSharedIcons::GetIcon(SharedIcon::DeviceFailure);
    case ViewState::DeviceWarning:
        return CSharedIcons::GetIcon(SharedIcon::DeviceWarning);
    default:
        return CSharedIcons::GetIcon(SharedIcon::DeviceGood);
    }
}
} // namespace

uint8_t StatusByte(std::u16string_view valueText) {
    size_t end = 0;
    return static_cast<uint8_t>(ValueOr(0, [&] { return CConversions::to_long_prefix(valueText, end); }));
}

ViewState ShowStatusLights(HWND page, std::span<const StatusLight> lights, uint8_t status) {
    ViewState worst = ViewState::DeviceGood;
    for (const StatusLight& light : lights) {
        const ViewState state = (status & light.bit) != 0 ? light.severity : ViewState::DeviceGood;
        CStatic(GetDlgItem(page, light.icon)).SetIcon(IconOf(state));
        worst = std::max(worst, state);
    }
    return worst;
}
