// A HART command as data: what goes out with each of its transactions, what comes back, and what the device
// may answer.
#pragma once

#include "dtm/DeviceModel/parameters/IndexSpecification.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

/// The classes of response codes, by the numbers that the user interfaces' documents carry.
enum class ResponseCodeType : uint8_t {
    Success = 0,
    MiscellaneousWarning = 1,
    DataEntryWarning = 2,
    DataEntryError = 3,
    ModeError = 4,
    ProcessError = 5,
    MiscellaneousError = 6,
};

/// Whether the device refused the command; after a warning it has done what it was told.
constexpr bool IsRefusal(ResponseCodeType type) { return type >= ResponseCodeType::DataEntryError; }

/// An answer that a command may get.
struct CHARTResponseCode {
    uint8_t code;
    ResponseCodeType type;
    /// A text key.
    std::u16string_view description;
};

/// Constants of the program, shared by every instance; ascending by code.
using ResponseCodeList = std::span<const CHARTResponseCode>;

/// One piece of a request or a reply.
class CTransactionItem {
public:
    enum class Kind : uint8_t { Parameter = 0, Constant = 1, IndexedElement = 2 };

    /// A parameter's whole value; with a mask, its bits in bytes that it shares with its neighbours.
    static constexpr CTransactionItem Parameter(int32_t id, uint32_t mask = 0) {
        return {Kind::Parameter, id, mask};
    }
    static constexpr CTransactionItem Constant(uint8_t value) {
        CTransactionItem item{Kind::Constant, 0, 0};
        item.m_constant = value;
        return item;
    }
    /// The parameter to which the path leads when the command runs. The path is a constant of the program.
    static constexpr CTransactionItem IndexedElement(int32_t id, std::span<const CIndexSpecification> path,
                                                     uint32_t mask = 0) {
        CTransactionItem item{Kind::IndexedElement, id, mask};
        item.m_path = path.data();
        item.m_pathLength = static_cast<uint8_t>(path.size());
        return item;
    }

    /// The same item, for which a reply has so many bytes whatever parameter it leads to.
    constexpr CTransactionItem WithReplyWidth(uint8_t bytes) const {
        CTransactionItem item = *this;
        item.m_replyWidth = bytes;
        return item;
    }

    constexpr Kind GetKind() const { return m_kind; }
    /// Of the parameter, or of the array or collection where the path begins.
    constexpr int32_t GetId() const { return m_id; }
    /// 0 for the whole value.
    constexpr uint32_t GetMask() const { return m_mask; }
    constexpr std::span<const CIndexSpecification> GetPath() const { return {m_path, m_pathLength}; }
    /// 0 for as many bytes as the parameter has.
    constexpr uint8_t GetReplyWidth() const { return m_replyWidth; }
    /// In a reply: the byte that the device sent last.
    constexpr uint8_t GetConstant() const { return m_constant; }
    constexpr void SetConstant(uint8_t value) { m_constant = value; }

private:
    constexpr CTransactionItem(Kind kind, int32_t id, uint32_t mask)
        : m_id(id)
        , m_mask(mask)
        , m_kind(kind) {}

    const CIndexSpecification* m_path = nullptr;
    int32_t m_id;
    uint32_t m_mask;
    Kind m_kind;
    uint8_t m_pathLength = 0;
    uint8_t m_constant = 0;
    uint8_t m_replyWidth = 0;
};

/// One form of a command. The items are in the order of the bytes.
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
    /// Null for a code without a meaning of its own here.
    const CHARTResponseCode* GetResponseCode(uint8_t code) const;

private:
    int32_t m_number;
    std::vector<CTransactionItem> m_requestItems;
    std::vector<CTransactionItem> m_responseItems;
    ResponseCodeList m_responseCodes;
};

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
