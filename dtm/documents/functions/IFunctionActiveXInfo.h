// A function that is a user interface.
#pragma once

#include <string>

class IFunctionActiveXInfo {
public:
    virtual ~IFunctionActiveXInfo() = default;

    /// Of the control that the frame opens for the function.
    virtual std::u16string GetProgId() const = 0;
};
