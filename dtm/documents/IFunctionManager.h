// The DTM's functions, as the device model hands them on.
#pragma once

class IFunctionManager {
public:
    virtual ~IFunctionManager() = default;
};
