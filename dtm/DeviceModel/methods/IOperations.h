// The device's methods: procedures of several steps, one at a time.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// A procedure that runs against the device and may ask the user on the way.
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

/// Misuse is logged, never thrown. Cancel and answer may come from another thread than the run.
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
