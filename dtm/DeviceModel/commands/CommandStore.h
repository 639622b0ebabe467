// The HART commands that the device knows, by number.
#pragma once

#include "dtm/DeviceModel/commands/HARTCommand.h"
#include "platform/threads/CriticalSection.h"

#include <memory>
#include <vector>

class ICommonServices;

/// Thread-safe. A command that is removed while in use stays alive as long as its user holds the pointer.
class CCommandStore {
public:
    explicit CCommandStore(ICommonServices& commonServices);

    /// If the number is taken, the existing command stays. The command's name, which is its number as text,
    /// is registered with the lookup service.
    void AddCommand(CHARTCommand command);
    /// Null when there is none.
    std::shared_ptr<CHARTCommand> GetCommand(int32_t number) const;
    void RemoveCommand(int32_t number);

private:
    ICommonServices& m_commonServices;
    mutable CriticalSection m_section;
    /// Guarded by m_section.
    std::vector<std::shared_ptr<CHARTCommand>> m_commands;
};
