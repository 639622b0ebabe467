// What the device model tells user interfaces of its layout.
#pragma once

/// Where the device's menu entries are added.
class IMenuBuilder {
public:
    virtual ~IMenuBuilder() = default;
};

class IUIService {
public:
    virtual ~IUIService() = default;
    /// Null when the layout does not come from menus.
    virtual IMenuBuilder* GetMenuBuilder() { return nullptr; }
};
