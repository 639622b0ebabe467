// How a device-specific user interface adds its own kinds of validator.
#pragma once

#include "ui/framework/validators/IValidator.h"

#include <memory>

class IXMLDOMNode;

class ICustomValidatorFactory {
public:
    virtual ~ICustomValidatorFactory() = default;

    /// The element is the one that holds the `Validator` element. Null for a type that is not known.
    virtual std::unique_ptr<IValidator> CreateValidator(const IXMLDOMNode& element) = 0;
};
