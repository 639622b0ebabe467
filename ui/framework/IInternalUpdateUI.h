// How the controller passes the DTM's notifications on to the areas and the edit model.
#pragma once

#include <cstdint>
#include <string_view>

class IInternalUpdateUI {
public:
    virtual ~IInternalUpdateUI() = default;

    /// The kind, a NotificationKind, says how to read the text.
    virtual void Update(int32_t kind, std::u16string_view text) = 0;
};
