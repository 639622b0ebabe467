// A condition on a parameter's value, in addition to its ranges.
#pragma once

#include <string>

class CPrimitiveParameter;

class ICondition {
public:
    virtual ~ICondition() = default;
    virtual bool Check(const CPrimitiveParameter& parameter, std::u16string& message) = 0;
};
