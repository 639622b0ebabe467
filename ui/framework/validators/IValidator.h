// The check of what a user has entered into a control.
#pragma once

#include <string>

class Variant;

/// The control that is given a validator owns it.
class IValidator {
public:
    virtual ~IValidator() = default;

    /// True when the value is acceptable. Never throws.
    virtual bool Validate(const Variant& value) = 0;
    /// Why the last value was refused, in the user's language; empty after a value that passed.
    virtual std::u16string GetErrorText() const = 0;
};
