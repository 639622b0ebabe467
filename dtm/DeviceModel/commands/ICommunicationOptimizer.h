// Which parameters need not be read again because a reply already covered them.
#pragma once

#include <cstdint>

/// Thread-safe. No operation throws.
class ICommunicationOptimizer {
public:
    virtual ~ICommunicationOptimizer() = default;

    virtual void Erase(int32_t parameterId) = 0;
    virtual void Insert(int32_t parameterId) = 0;
    /// Whether the parameter's read command must be sent; its reply's parameters are covered from then on.
    /// False on any failure.
    virtual bool NeedsRead(int32_t parameterId) = 0;
    virtual void Clear() = 0;
    virtual void ForgetReadCommand(int32_t parameterId) = 0;
};
