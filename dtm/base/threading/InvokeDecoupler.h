// Runs a function object asynchronously.
#pragma once

#include "dtm/base/threading/IDecoupledFunctionObject.h"

#include <memory>

class CInvokeDecoupler {
public:
    /// Executes the function on a new thread with COM initialised and releases it there; failures are logged.
    /// Returns false if the function is null or no thread can be started.
    static bool Invoke(std::shared_ptr<IDecoupledFunctionObject> function);
};
