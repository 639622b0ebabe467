// Components that live in a window of a page, such as a gauge, and are reached through an interface of their
// own.
#pragma once

#include "platform/threads/Messages.h"

#include <memory>

/// The base of such an interface.
struct IHostedComponent {
    virtual ~IHostedComponent() = default;
};

/// Makes a component in an empty plain window, its site: it subclasses and paints the site, or fills it with
/// windows. Null when the component is not available. The site holds the component until it is destroyed; a
/// component that is held beyond that must cope with the dead handle.
using ComponentFactory = std::shared_ptr<IHostedComponent> (*)(HWND site);

/// What a dialog does for its hosted items; also for sites that are made at run time. A factory that throws
/// is logged and leaves the site empty.
void HostComponent(HWND site, ComponentFactory factory);

std::shared_ptr<IHostedComponent> GetHostedComponent(HWND dialog, int id);

/// Empty when the item or its component is missing, or has not this interface.
template <class Interface>
std::shared_ptr<Interface> GetDlgControl(HWND dialog, int id) {
    return std::dynamic_pointer_cast<Interface>(GetHostedComponent(dialog, id));
}
