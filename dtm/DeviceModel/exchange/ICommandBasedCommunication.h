// The command tables behind the communication.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"

class CCommandAssembler;
class CCommandSelector;

class ICommandBasedCommunication {
public:
    virtual ~ICommandBasedCommunication() = default;

    /// Null when the protocol has none.
    virtual CCommandAssembler* GetCommandAssembler() = 0;
    virtual CCommandSelector& GetCommandSelector() = 0;
    virtual void ExecuteReadCommand(const CCommandIdentifier& identifier) = 0;
    virtual void ExecuteWriteCommand(const CCommandIdentifier& identifier) = 0;
    /// Both throw when no command is registered for the parameter.
    virtual CCommandIdentifier GetCommandIdentifierForParameterRead(int32_t parameterId) = 0;
    virtual CCommandIdentifier GetCommandIdentifierForParameterWrite(int32_t parameterId) = 0;
};
