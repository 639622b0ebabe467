// Runs a piece of work beside the caller.
#pragma once

#include "dtm/base/threading/IDecoupledFunctionObject.h"

#include <memory>

class CInvokeDecoupler {
public:
    /// Executes the function on a thread of its own, which may use objects, and lets go of it there; failures
    /// are logged. False, and nothing is done, without a function and when no thread can be started.
    static bool Invoke(std::shared_ptr<IDecoupledFunctionObject> function);
};
