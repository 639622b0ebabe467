#include "dtm/DeviceModel/commands/HARTCommand.h"

#include "dtm/base/BaseException.h"

#include <algorithm>

namespace {

/// Null when there is none.
auto* Find(auto& entries, int32_t number, auto projection) {
    const auto found = std::ranges::find(entries, number, projection);
    return found == entries.end() ? nullptr : &*found;
}

} // namespace

CHARTCommand::CHARTCommand(int32_t number, ResponseCodeList codes)
    : m_number(number)
    , m_responseCodes(codes) {
    m_transactions.emplace_back(0);
}

int32_t CHARTCommand::AddTransaction(int32_t number) {
    if (number == 0)
        number = m_nextTransaction++;
    if (CHARTTransaction* existing = GetTransaction(number))
        *existing = CHARTTransaction(number);
    else
        m_transactions.emplace_back(number);
    return number;
}

CHARTTransaction* CHARTCommand::GetTransaction(int32_t number) {
    return Find(m_transactions, number, &CHARTTransaction::GetNumber);
}

const CHARTTransaction* CHARTCommand::GetTransaction(int32_t number) const {
    return Find(m_transactions, number, &CHARTTransaction::GetNumber);
}

void CHARTCommand::SetItems(int32_t transaction, std::span<const CTransactionItem> request,
                            std::span<const CTransactionItem> response) {
    CHARTTransaction* target = GetTransaction(transaction);
    if (!target)
        throw CBaseException(ErrorCode::InvalidArgument);
    target->SetItems(request, response);
}

const CHARTResponseCode* CHARTCommand::GetResponseCode(int32_t transaction, uint8_t code) const {
    const CHARTTransaction* used = GetTransaction(transaction);
    const CHARTResponseCode* own = used ? used->GetResponseCode(code) : nullptr;
    return own ? own : Find(m_responseCodes, code, &CHARTResponseCode::code);
}
