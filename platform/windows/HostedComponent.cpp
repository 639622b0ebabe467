/*
 * Puts a factory's component into a panel and finds it again by dialog and item id; without a
 * panel or factory, hosting does nothing.
 */
#include "platform/windows/HostedComponent.h"

#include "platform/windows/qt/Panel.h"

using namespace Toolkit;

void HostComponent(HWND site, ComponentFactory factory) {
    if (auto* const panel = Find<Panel>(site); panel && factory)
        Guarded([&] { panel->SetComponent(factory(site)); });
}

std::shared_ptr<IHostedComponent> GetHostedComponent(HWND dialog, int id) {
    return Ask<Panel>(GetDlgItem(dialog, id), [](Panel& site) { return site.Component(); });
}
