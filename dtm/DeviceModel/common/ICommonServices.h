// What every object of the device model may use: its log and the names of parameters and commands.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class IDeviceModelLogger {
public:
    enum Severity : int32_t { Error = 0, Warning = 1, Information = 2, Trace = 3 };

    virtual ~IDeviceModelLogger() = default;
    virtual void Log(int32_t severity, std::u16string_view caption, std::u16string_view message) = 0;
    virtual void LogInfo(std::u16string_view caption, std::u16string_view message = {}) = 0;
};

class INameLookup {
public:
    virtual ~INameLookup() = default;
    /// Always answers: "No name for 42" when there is none.
    virtual std::u16string GetNameForID(int32_t id) const = 0;
    /// Throws CBaseException for a name without an id.
    virtual int32_t GetIDForName(std::u16string_view name) const = 0;
    /// Each direction keeps its first registration. The name is a constant of the program: only the view is
    /// kept.
    virtual void RegisterName(int32_t id, std::u16string_view name) = 0;
};

class ICommonServices {
public:
    virtual ~ICommonServices() = default;
    virtual IDeviceModelLogger& GetLogger() = 0;
    virtual INameLookup& GetLookupService() = 0;
};
