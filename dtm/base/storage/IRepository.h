// Named values that are saved with the DTM.
#pragma once

#include "platform/com/Variant.h"

#include <stdexcept>
#include <string_view>

class CStreamWrapper;

/// Nobody has set the item yet, which is no fault.
class ItemNotSet : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

/// Names are case-sensitive. Dirty means changed since the last load or ClearDirty.
class IRepository {
public:
    virtual ~IRepository() = default;

    /// Replaces an earlier value.
    virtual void SetItem(std::u16string_view name, const Variant& value) = 0;
    /// A name that was never set throws ItemNotSet.
    virtual Variant GetItem(std::u16string_view name) const = 0;
    /// Does not clear the dirty flag, because the stream may still fail to reach the disk.
    virtual void Save(CStreamWrapper& stream) const = 0;
    /// Adds to the existing items. If the stream fails part way, the items read so far stay and the
    /// repository stays dirty.
    virtual void Load(CStreamWrapper& stream) = 0;
    virtual bool IsDirty() const = 0;
    virtual void ClearDirty() = 0;
};
