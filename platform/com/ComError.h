// The exception of a failed call into the platform.
#pragma once

#include "platform/com/Types.h"

#include <string>

/// A COM call or an operation on the XML tree failed. It does not derive from std::exception, so that the
/// DTM's handlers can tell the two apart. The catcher gives the operation up; trying again does not help.
class _com_error {
public:
    explicit _com_error(HRESULT error, std::u16string description = {}, std::u16string source = {});

    HRESULT Error() const { return m_error; }
    const std::u16string& Description() const { return m_description; }
    const std::u16string& Source() const { return m_source; }
    /// The system's own text for the result code.
    std::u16string ErrorMessage() const;

private:
    HRESULT m_error;
    std::u16string m_description;
    std::u16string m_source;
};

/// Throws for a failing result, with the error information that the call left on this thread.
void CheckError(HRESULT result);
