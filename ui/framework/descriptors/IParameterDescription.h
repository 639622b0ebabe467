// The user interface's copy of what the DTM says about one parameter.
#pragma once

#include "platform/fdt/EditSession.h"
#include "ui/framework/descriptors/ParameterTypes.h"

#include <string>

/// The time of day of a value.
struct ParameterTimestamp {
    uint16_t hour = 0;
    uint16_t minute = 0;
    uint16_t second = 0;
    uint32_t milliseconds = 0;

    bool operator==(const ParameterTimestamp&) const = default;
};

/// What only one kind of parameter has is reached with a dynamic_cast to its descriptor class. The texts
/// change with the next refresh, and so with the next IDirectParameterAccess::GetDescriptor for the same
/// parameter.
class IParameterDescription {
public:
    virtual ~IParameterDescription() = default;

    virtual const std::u16string& GetLabel() const = 0;
    virtual const std::u16string& GetTooltip() const = 0;
    /// As the DTM formats it.
    virtual const std::u16string& GetValue() const = 0;
    /// False when the last reply that should have carried the value did not. The value is then an older one.
    virtual bool IsAvailable() const = 0;
    virtual const std::u16string& GetUnit() const = 0;
    virtual const std::u16string& GetName() const = 0;
    virtual EValueType GetValueType() const = 0;
    virtual eParameterType GetParameterType() const = 0;
    virtual const ParameterTimestamp& GetTimestamp() const = 0;

    /// Asks the DTM anew. A failed call throws its COM error, a malformed number a standard exception.
    virtual void Refresh(ViewMode viewMode) = 0;
};
