// What the DTM has its frame do for it.
#pragma once

#include <string>
#include <string_view>

/// Implemented by the DTM base; may be called on any thread.
class IContainerServices {
public:
    virtual ~IContainerServices() = default;

    /// Has the frame show a user message document and waits for the user. The frame's answer document; empty
    /// when the frame has no dialogs or the call failed.
    virtual std::u16string UserDialog(std::u16string_view message) = 0;
};
