// Maps the names of parameters and commands to their ids, and back.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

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
