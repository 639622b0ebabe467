// The DTM's functions, as the device model sees them.
#pragma once

#include "dtm/documents/FdtTexts.h"

#include <cstdint>
#include <string>
#include <string_view>

/// What a function is wanted for.
enum class FunctionUse : bool { Execute, Print };
/// Whether a function call is written only for a function that is available.
enum class FunctionCheck : bool { Off, On };

/// Any thread may call, once the functions are registered.
class IFunctionManager {
public:
    virtual ~IFunctionManager() = default;

    /// Error: FunctionNotFound unless the functions document, as it stands, shows the function enabled or
    /// printable.
    virtual void CheckFunctionAvailable(int32_t functionId, FunctionUse use) const = 0;
    /// A document of the DTMFunctionCallSchema; the check is that of CheckFunctionAvailable.
    virtual std::u16string CreateFunctionCall(int32_t functionId, FunctionCheck check, OperationPhase phase,
                                              ApplicationId applicationId) const = 0;
    /// Error: FunctionNotFound when the call names no user interface.
    virtual std::u16string FindActiveXProgId(std::u16string_view functionCall) const = 0;
};
