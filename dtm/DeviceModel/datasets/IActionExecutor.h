// Runs a device action before or after the user edits a value.
#pragma once

#include <cstdint>
#include <string_view>

class IActionExecutor {
public:
    virtual ~IActionExecutor() = default;
    /// The target is the ProgID of the user interface.
    virtual bool Run(int32_t actionId, std::u16string_view target) = 0;
};
