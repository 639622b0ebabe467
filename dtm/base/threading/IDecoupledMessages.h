// The owner of a message decoupler.
#pragma once

#include <string>

/// Both are called on the thread that created the decoupler.
class IDecoupledMessages {
public:
    virtual ~IDecoupledMessages() = default;

    /// A text that was posted with PostText.
    virtual void OnDecoupledMessage(std::u16string text) = 0;
    /// The last call, once.
    virtual void OnDecouplerClosed() = 0;
};
