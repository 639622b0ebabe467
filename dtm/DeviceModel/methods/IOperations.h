// Runs the device's methods, one at a time.
#pragma once

#include "dtm/DeviceModel/methods/IMethod.h"

#include <cstdint>
#include <string_view>

/// Misuse is logged, never thrown. CancelMethod and SetMethodResponse may be called from another thread.
class IOperations {
public:
    virtual ~IOperations() = default;

    virtual bool ExecuteMethod(int32_t id, std::u16string_view arguments) = 0;
    virtual bool ExecuteMethodByName(std::u16string_view name, std::u16string_view arguments) = 0;
    virtual bool CancelMethod() = 0;
    virtual bool SetMethodResponse(std::u16string_view response) = 0;
    virtual IMethod* GetMethod(int32_t id) = 0;
    virtual IMethod* GetMethodByName(std::u16string_view name) = 0;
    virtual bool IsMethodRunning() const = 0;
};
