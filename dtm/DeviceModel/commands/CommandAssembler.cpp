#include "dtm/DeviceModel/commands/CommandAssembler.h"

#include "dtm/DeviceModel/commands/CommandDataAssembler.h"
#include "dtm/DeviceModel/commands/CommandDataDisassembler.h"
#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"

CCommandAssembler::CCommandAssembler(ICommunication* communication, ICommonServices& commonServices,
                                     IParameters& parameters)
    : m_communication(communication)
    , m_parameters(parameters)
    , m_store(commonServices) {}

void CCommandAssembler::AddCommand(CHARTCommand command) { m_store.AddCommand(std::move(command)); }

std::shared_ptr<CHARTCommand> CCommandAssembler::GetCommand(int32_t number) const {
    return m_store.GetCommand(number);
}

void CCommandAssembler::RemoveCommand(int32_t number) { m_store.RemoveCommand(number); }

std::shared_ptr<CHARTTransaction>
CCommandAssembler::FindTransaction(const CCommandIdentifier& identifier) const {
    const std::shared_ptr<CHARTCommand> command = m_store.GetCommand(identifier.GetCommandNumber());
    return {command, command ? command->GetTransaction(identifier.GetTransactionNumber()) : nullptr};
}

const CHARTResponseCode* CCommandAssembler::FindResponseCode(const CCommandIdentifier& identifier,
                                                             uint8_t code) const {
    const std::shared_ptr<CHARTCommand> command = m_store.GetCommand(identifier.GetCommandNumber());
    return command ? command->GetResponseCode(identifier.GetTransactionNumber(), code) : nullptr;
}

std::u16string CCommandAssembler::AssembleRequest(const CCommandIdentifier& identifier) const {
    const std::shared_ptr<CHARTTransaction> transaction = FindTransaction(identifier);
    if (!transaction)
        return {};
    const CDataSetLock lock(m_parameters);
    CCommandDataAssembler assembler(*m_parameters.GetCurrentDataSet());
    return CConversions::to_hex_string(assembler.AssembleRequest(transaction->GetRequestItems()));
}

void CCommandAssembler::DisassembleResponse(const CCommandIdentifier& identifier, std::u16string_view reply) {
    const std::shared_ptr<CHARTTransaction> transaction = FindTransaction(identifier);
    if (!transaction || transaction->GetResponseItems().empty())
        return;
    try {
        const CDataSetLock lock(m_parameters);
        CCommandDataDisassembler disassembler(*m_parameters.GetCurrentDataSet(), GetOptimizer());
        disassembler.DisassembleResponse(transaction->GetResponseItems(), reply);
    } catch (...) {
        MarkReplyUnavailable(identifier);
        throw;
    }
}

void CCommandAssembler::MarkReplyUnavailable(const CCommandIdentifier& identifier) {
    const std::shared_ptr<CHARTTransaction> transaction = FindTransaction(identifier);
    if (!transaction)
        return;
    const CDataSetLock lock(m_parameters);
    IVirtualMemory& dataSet = *m_parameters.GetCurrentDataSet();
    RequireParameters(transaction->GetResponseItems(), dataSet);
    for (const CTransactionItem& item : transaction->GetResponseItems())
        if (item.GetKind() != CTransactionItem::Kind::Constant)
            // An invalid index, which may be why the device refused, must not stop the other items from being
            // marked.
            LogErrors([&] {
                CPrimitiveParameter& parameter = FindItemParameter(item, dataSet);
                MarkUnavailable(parameter, dataSet);
                if (ICommunicationOptimizer* optimizer = GetOptimizer())
                    optimizer->Erase(parameter.GetParameterId()); // it must not count as read
            });
}

ICommunicationOptimizer* CCommandAssembler::GetOptimizer() const {
    return m_communication ? m_communication->GetCommunicationOptimizer() : nullptr;
}
