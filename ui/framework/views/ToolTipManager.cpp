#include "ui/framework/views/ToolTipManager.h"

#include "platform/windows/Keyboard.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/controls/ToolTip.h"

#include <map>
#include <optional>

namespace {
std::optional<CMessageHook> hook;
int users = 0;
std::map<const CToolTipCtrl*, HWND> registrations;

void Relay(const MSG& message) {
    if (message.message < WM_MOUSEFIRST || message.message > WM_MOUSELAST)
        return;
    for (const auto& [toolTip, window] : registrations)
        if (IsChild(window, message.hwnd))
            return toolTip->RelayEvent(message);
}
} // namespace

void CToolTipManager::InstallHook() {
    if (!hook)
        hook.emplace(Relay);
    ++users;
}

void CToolTipManager::RemoveHook() {
    if (users > 0 && --users > 0)
        return;
    hook.reset();
    registrations.clear();
}

bool CToolTipManager::RegisterTool(HWND window, const CToolTipCtrl& toolTip) {
    return registrations.try_emplace(&toolTip, window).second;
}

bool CToolTipManager::UnregisterTool(const CToolTipCtrl& toolTip) {
    return registrations.erase(&toolTip) > 0;
}
