// The names of parameters and commands, and their ids.
#pragma once

#include "dtm/DeviceModel/common/ICommonServices.h"

#include <vector>

/// Filled during start-up, only read afterwards.
class CLookupService final : public INameLookup {
public:
    std::u16string GetNameForID(int32_t id) const override;
    int32_t GetIDForName(std::u16string_view name) const override;
    void RegisterName(int32_t id, std::u16string_view name) override;

private:
    /// Kept small, because every DTM instance holds a few hundred of these.
    struct Entry {
        const char16_t* text;
        uint32_t length;
        int32_t id;

        std::u16string_view Name() const { return {text, length}; }
    };

    std::vector<Entry> m_byId;
    std::vector<Entry> m_byName;
};
