// Between the commands of the device and the bytes on the line.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"
#include "dtm/DeviceModel/commands/CommandStore.h"

#include <string>
#include <string_view>

class ICommunication;
class ICommunicationOptimizer;
class IParameters;

/// Works on the current data set. A command or transaction that the device doesn't know has no bytes and no
/// parameters. Requests and replies are hexadecimal texts of the data bytes.
class CCommandAssembler {
public:
    /// Without a communication, for tests and tools, nobody is told which parameters a reply brought.
    CCommandAssembler(ICommunication* communication, ICommonServices& commonServices,
                      IParameters& parameters);

    void AddCommand(CHARTCommand command);
    /// Null when there is none.
    std::shared_ptr<CHARTCommand> GetCommand(int32_t number) const;
    void RemoveCommand(int32_t number);
    /// Keeps its command alive; null when there is none.
    std::shared_ptr<CHARTTransaction> FindTransaction(const CCommandIdentifier& identifier) const;

    /// What the device says with the code; null when it is not defined for the command.
    const CHARTResponseCode* FindResponseCode(const CCommandIdentifier& identifier, uint8_t code) const;

    /// The request may carry access codes: it never goes into a log or a message.
    std::u16string AssembleRequest(const CCommandIdentifier& identifier) const;
    /// Stores the reply's values into their parameters. A reply that fails half-way leaves all of them
    /// unavailable.
    void DisassembleResponse(const CCommandIdentifier& identifier, std::u16string_view reply);
    /// The last reply brought no values: its parameters are marked, and the user interface is told.
    void MarkReplyUnavailable(const CCommandIdentifier& identifier);

private:
    ICommunicationOptimizer* GetOptimizer() const;

    ICommunication* m_communication;
    IParameters& m_parameters;
    CCommandStore m_store;
};
