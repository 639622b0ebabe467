// A device method: a procedure that runs against the device and may ask the user on the way.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class IMethod {
public:
    virtual ~IMethod() = default;
    virtual void Run(std::u16string& output, std::u16string_view input, std::u16string_view arguments,
                     int32_t option) = 0;
    virtual void Cancel() = 0;
    virtual void Respond(std::u16string_view response) = 0;

    // For the button that starts it. Label and help are text keys; the help may be empty.
    virtual std::u16string_view GetLabel() const = 0;
    virtual std::u16string_view GetHelp() const = 0;
    /// Whether a menu offers it now. Asked under the data sets' lock.
    virtual bool IsAvailable() const = 0;
};
