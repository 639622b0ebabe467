// An object that works faster for a thread that announces itself.
#pragma once

class IOptimizable {
public:
    /// Keeps at hand what the calling thread will need again and again.
    virtual void BindToThread() = 0;
    virtual void UnbindFromThread() = 0;

protected:
    ~IOptimizable() = default;
};
