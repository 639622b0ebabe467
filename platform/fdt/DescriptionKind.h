// Which kind of control a parameter's description is meant for, as IParameterAccess tells it.
#pragma once

#include <cstdint>

enum class DescriptionKind : int32_t {
    Numeric = 0,
    String = 1,
    Enumeration = 2,
    BitEnumeration = 3,
    /// A type that only the device's own user interface knows.
    Custom = 4,
    /// No single value: a collection, or no parameter at all.
    None = 5,
    DateOrTime = 6,
};
