// The HART commands that the device knows, by number.
#pragma once

#include "dtm/DeviceModel/commands/HARTCommand.h"
#include "platform/threads/CriticalSection.h"

#include <memory>
#include <vector>

class ICommonServices;

/// Any thread may ask, also while a rule of the device replaces a command: one that is in use stays alive as
/// long as its user holds it.
class CCommandStore {
public:
    explicit CCommandStore(ICommonServices& commonServices);

    /// The first command of a number stays. The command's name, its number as text, gets an id in the lookup
    /// service.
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
