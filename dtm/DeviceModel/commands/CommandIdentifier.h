// Names one transaction of one HART command.
#pragma once

#include <cstdint>
#include <vector>

/// A value that is stored into a parameter before the command is used.
struct CommandPreset {
    int32_t parameterId;
    int32_t value;
};

class CCommandIdentifier {
public:
    CCommandIdentifier() = default;
    CCommandIdentifier(int32_t command, int32_t transaction)
        : m_command(command)
        , m_transaction(transaction) {}

    int32_t GetCommandNumber() const { return m_command; }
    int32_t GetTransactionNumber() const { return m_transaction; }

    /// Stored when the identifier is used for reading.
    void AddRequestItem(int32_t parameterId, int32_t value) {
        m_requestItems.push_back({parameterId, value});
    }
    /// Stored when the identifier is used for writing.
    void AddResponseItem(int32_t parameterId, int32_t value) {
        m_responseItems.push_back({parameterId, value});
    }
    const std::vector<CommandPreset>& GetRequestItems() const { return m_requestItems; }
    const std::vector<CommandPreset>& GetResponseItems() const { return m_responseItems; }

private:
    int32_t m_command = 0;
    int32_t m_transaction = 0;
    std::vector<CommandPreset> m_requestItems;
    std::vector<CommandPreset> m_responseItems;
};
