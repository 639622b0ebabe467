// A function that can be executed.
#pragma once

#include <string_view>

class IDTMNotification;

class IFunctionCommand {
public:
    virtual ~IFunctionCommand() = default;

    /// Reports its outcome to the sink, if there is one, under the invoke id.
    virtual void Execute(std::u16string_view invokeId, IDTMNotification* sink) = 0;
};
