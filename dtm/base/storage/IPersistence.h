// An object that stores itself as text.
#pragma once

#include <string>
#include <string_view>

class IPersistence {
public:
    virtual ~IPersistence() = default;

    virtual void ReadFromXML(std::u16string_view text) = 0;
    virtual std::u16string WriteToXML() = 0;
    virtual bool IsDirty() const = 0;
    virtual void ClearDirty() = 0;
};
