// Work that is handed to another thread.
#pragma once

class IDecoupledFunctionObject {
public:
    virtual ~IDecoupledFunctionObject() = default;
    virtual void Execute() = 0;
};
