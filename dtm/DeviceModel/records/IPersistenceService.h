// The device model's part of the stored DTM.
#pragma once

#include <string_view>

class IPersistence;

class IPersistenceService {
public:
    virtual ~IPersistenceService() = default;

    virtual IPersistence& GetPersistence() = 0;
    /// Stored under the name, which must be a valid XML name; the first registration of a name stays. Not
    /// owned.
    virtual void RegisterAdditionalData(IPersistence& data, std::u16string_view name) = 0;
    virtual IPersistence* GetAdditionalData(std::u16string_view name) const = 0;
};
