#include "ui/online/pages/status/StatusLights.h"

#include "dtm/base/Conversions.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/controls/Static.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/utilities/Guard.h"

namespace {
HICON IconOf(ViewState state) {
    switch (state) {
    case ViewState::DeviceFailure:
        return CSharedIcons::GetIcon(SharedIcon::DeviceFailure);
    case ViewState::DeviceWarning:
        return CSharedIcons::GetIcon(SharedIcon::DeviceWarning);
    case ViewState::NotAvailable:
        return CSharedIcons::GetIcon(SharedIcon::NotAvailable);
    default:
        return CSharedIcons::GetIcon(SharedIcon::DeviceGood);
    }
}
} // namespace

uint8_t StatusByte(std::u16string_view valueText) {
    size_t end = 0;
    return static_cast<uint8_t>(ValueOr(0, [&] { return CConversions::to_long_prefix(valueText, end); }));
}

ViewState ShowStatusLights(HWND page, std::span<const StatusLight> lights, std::optional<uint8_t> status) {
    ViewState worst = status ? ViewState::DeviceGood : ViewState::NotAvailable;
    for (const StatusLight& light : lights) {
        ViewState state = ViewState::NotAvailable;
        if (status)
            state = (*status & light.bit) != 0 ? light.severity : ViewState::DeviceGood;
        CStatic(GetDlgItem(page, light.icon)).SetIcon(IconOf(state));
        worst = WorseOf(worst, state);
    }
    return worst;
}
