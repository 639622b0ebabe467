// One step of the device model's start-up.
#pragma once

class IInitializer {
public:
    virtual ~IInitializer() = default;
    /// Fails by throwing.
    virtual void Initialize() = 0;
};
