// One transaction of a HART command: the layout of its request and of its reply.
#pragma once

#include "dtm/DeviceModel/commands/HARTResponseCode.h"
#include "dtm/DeviceModel/commands/TransactionItem.h"

#include <vector>

/// The items are in the order of the bytes.
class CHARTTransaction {
public:
    explicit CHARTTransaction(int32_t number)
        : m_number(number) {}

    int32_t GetNumber() const { return m_number; }
    const std::vector<CTransactionItem>& GetRequestItems() const { return m_requestItems; }
    std::vector<CTransactionItem>& GetResponseItems() { return m_responseItems; }
    const std::vector<CTransactionItem>& GetResponseItems() const { return m_responseItems; }
    void SetItems(std::span<const CTransactionItem> request, std::span<const CTransactionItem> response);

    /// Codes that mean something else here than in the rest of the command.
    void SetResponseCodes(ResponseCodeList codes) { m_responseCodes = codes; }
    /// Null unless this transaction overrides the code.
    const CHARTResponseCode* GetResponseCode(uint8_t code) const;

private:
    int32_t m_number;
    std::vector<CTransactionItem> m_requestItems;
    std::vector<CTransactionItem> m_responseItems;
    ResponseCodeList m_responseCodes;
};
