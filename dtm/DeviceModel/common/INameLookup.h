// Maps the names of parameters and commands to their ids, and back.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class INameLookup {
public:
    virtual ~INameLookup() = default;
    /// Returns a text such as "No name for 42" for an unknown id.
    virtual std::u16string GetNameForID(int32_t id) const = 0;
    /// Throws CBaseException for a name without an id.
    virtual int32_t GetIDForName(std::u16string_view name) const = 0;
    /// In each direction the first registration wins. The name is not copied, so it must have static
    /// lifetime.
    virtual void RegisterName(int32_t id, std::u16string_view name) = 0;
};
