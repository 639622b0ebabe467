// A HART command as data: its transactions and its response codes.
#pragma once

#include "dtm/DeviceModel/commands/HARTTransaction.h"

#include <vector>

/// Has transaction 0 from the start. Built by one thread and not changed once it is in the store, but for the
/// constants that replies bring.
class CHARTCommand {
public:
    explicit CHARTCommand(int32_t number, ResponseCodeList codes = {});

    int32_t GetNumber() const { return m_number; }

    /// Replaces a transaction that has the number; 0 asks for the next automatic number, from 1 on. Gives the
    /// number used.
    int32_t AddTransaction(int32_t number = 0);
    /// Null when there is none.
    CHARTTransaction* GetTransaction(int32_t number);
    const CHARTTransaction* GetTransaction(int32_t number) const;
    /// Error: InvalidArgument for a transaction that doesn't exist.
    void SetItems(int32_t transaction, std::span<const CTransactionItem> request,
                  std::span<const CTransactionItem> response);

    ResponseCodeList GetResponseCodes() const { return m_responseCodes; }
    /// What the code means in this transaction, else in the whole command; null when it is not defined.
    const CHARTResponseCode* GetResponseCode(int32_t transaction, uint8_t code) const;

private:
    int32_t m_number;
    int32_t m_nextTransaction = 1;
    std::vector<CHARTTransaction> m_transactions;
    ResponseCodeList m_responseCodes;
};
