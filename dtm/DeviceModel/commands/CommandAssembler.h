// Builds the request bytes of a command and stores the values of its reply.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"
#include "dtm/DeviceModel/commands/CommandStore.h"

#include <string>
#include <string_view>

class ICommunication;
class ICommunicationOptimizer;
class IParameters;

/// Works on the current data set. A command or transaction that is not in the store has no bytes and no
/// parameters. Requests and replies are the data bytes as hexadecimal text.
class CCommandAssembler {
public:
    /// `communication` may be null in tests and tools; no optimizer is then updated.
    CCommandAssembler(ICommunication* communication, ICommonServices& commonServices,
                      IParameters& parameters);

    void AddCommand(CHARTCommand command);
    /// Null when there is none.
    std::shared_ptr<CHARTCommand> GetCommand(int32_t number) const;
    void RemoveCommand(int32_t number);
    /// The pointer keeps the transaction's command alive. Null when there is no such transaction.
    std::shared_ptr<CHARTTransaction> FindTransaction(const CCommandIdentifier& identifier) const;

    /// Null when the command does not define the code.
    const CHARTResponseCode* FindResponseCode(const CCommandIdentifier& identifier, uint8_t code) const;

    /// The request may carry access codes: it never goes into a log or a message.
    std::u16string AssembleRequest(const CCommandIdentifier& identifier) const;
    /// Stores the reply's values into their parameters. A reply that fails half-way leaves all of them
    /// unavailable.
    void DisassembleResponse(const CCommandIdentifier& identifier, std::u16string_view reply);
    /// For a reply without values: marks its parameters as unavailable and notifies the user interface.
    void MarkReplyUnavailable(const CCommandIdentifier& identifier);

private:
    ICommunicationOptimizer* GetOptimizer() const;

    ICommunication* m_communication;
    IParameters& m_parameters;
    CCommandStore m_store;
};
