// A HART command as data: its transactions and its response codes.
#pragma once

#include "dtm/DeviceModel/commands/HARTTransaction.h"

#include <vector>

/// Always has transaction 0. It is built by one thread and does not change once it is in the store, except
/// that replies overwrite the constants among their items.
class CHARTCommand {
public:
    explicit CHARTCommand(int32_t number, ResponseCodeList codes = {});

    int32_t GetNumber() const { return m_number; }

    /// Replaces an existing transaction with the same number. 0 asks for the next automatic number, starting
    /// at 1. Returns the number used.
    int32_t AddTransaction(int32_t number = 0);
    /// Null when there is none.
    CHARTTransaction* GetTransaction(int32_t number);
    const CHARTTransaction* GetTransaction(int32_t number) const;
    /// Error: InvalidArgument for a transaction that doesn't exist.
    void SetItems(int32_t transaction, std::span<const CTransactionItem> request,
                  std::span<const CTransactionItem> response);

    ResponseCodeList GetResponseCodes() const { return m_responseCodes; }
    /// The transaction's own entry for the code, else the command's; null when neither defines it.
    const CHARTResponseCode* GetResponseCode(int32_t transaction, uint8_t code) const;

private:
    int32_t m_number;
    int32_t m_nextTransaction = 1;
    std::vector<CHARTTransaction> m_transactions;
    ResponseCodeList m_responseCodes;
};
