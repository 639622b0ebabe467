// The way to the registered user interfaces.
#pragma once

#include <cstdint>
#include <string_view>

/// Queues notifications and returns at once; they are delivered on the frame's thread. Any thread may call
/// it, and no failure comes back.
class IUIManager {
public:
    virtual ~IUIManager() = default;

    virtual void NotifyAll(int32_t kind, std::u16string_view text) = 0;
    /// To the one user interface registered under the key, a ProgID; dropped when there is none.
    virtual void NotifyControl(std::u16string_view key, int32_t kind, std::u16string_view text) = 0;
};
