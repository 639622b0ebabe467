#include "dtm/DeviceModel/exchange/CommunicationOptimizer.h"

#include "dtm/DeviceModel/commands/CommandAssembler.h"
#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/base/CatchOrder.h"

void CCommunicationOptimizer::Erase(int32_t parameterId) {
    const CAutoLock lock(m_section);
    m_covered.erase(parameterId);
}

void CCommunicationOptimizer::Insert(int32_t parameterId) {
    const CAutoLock lock(m_section);
    m_covered.insert(parameterId);
}

bool CCommunicationOptimizer::NeedsRead(int32_t parameterId) {
    return LogErrors(false, [&] {
        const Reply reply = GetReply(parameterId);
        const CAutoLock lock(m_section);
        const size_t coveredBefore = m_covered.size();
        m_covered.insert(reply.parameters.begin(), reply.parameters.end());
        return reply.hasOtherItems || m_covered.size() != coveredBefore;
    });
}

void CCommunicationOptimizer::Clear() {
    const CAutoLock lock(m_section);
    m_covered.clear();
}

void CCommunicationOptimizer::ForgetReadCommand(int32_t parameterId) {
    LogErrors([&] {
        const Reply reply = GetReply(parameterId);
        const CAutoLock lock(m_section);
        for (const int32_t id : reply.parameters)
            m_covered.erase(id);
    });
}

CCommunicationOptimizer::Reply CCommunicationOptimizer::GetReply(int32_t parameterId) const {
    if (!m_selector.HasReadCommand(parameterId))
        return {};
    const CCommandIdentifier identifier =
        m_selector.GetCommandIdentifierForParameter(parameterId, CommandAccess::Read);
    const std::shared_ptr<const CHARTTransaction> transaction = m_assembler.FindTransaction(identifier);
    Reply reply;
    if (!transaction)
        return reply;
    for (const CTransactionItem& item : transaction->GetResponseItems()) {
        if (item.GetKind() == CTransactionItem::Kind::Parameter)
            reply.parameters.push_back(item.GetId());
        else
            reply.hasOtherItems = true;
    }
    return reply;
}
