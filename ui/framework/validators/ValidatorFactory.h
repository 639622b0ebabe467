// Builds the validator that a `Validator` element describes.
#pragma once

#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/Registrations.h"
#include "ui/framework/validators/ICustomValidatorFactory.h"

/// All controls of a module share one, on the thread of the frame application.
class CValidatorFactory {
public:
    static CValidatorFactory& Instance();

    /// The element is a control's layout element or its `ControlData`. Null when it has no `Validator` child,
    /// or one that cannot be used: the control then accepts every entry.
    std::unique_ptr<IValidator> CreateValidator(const IXMLDOMNode& element) const;

    /// Where all validators, also those that exist already, get their messages.
    [[nodiscard]] Registration SetTextProvider(ITextResource* textProvider) {
        return m_textProviders.Add(textProvider);
    }
    /// Gets the types that are not built in.
    [[nodiscard]] Registration SetCustomValidatorFactory(ICustomValidatorFactory* factory) {
        return m_customFactories.Add(factory);
    }

private:
    CValidatorFactory() = default;

    CRegistrations<ITextResource> m_textProviders;
    CRegistrations<ICustomValidatorFactory> m_customFactories;
};
