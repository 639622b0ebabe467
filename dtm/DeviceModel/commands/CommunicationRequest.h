// A read, a write or a command that a user interface asks for.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

struct CommunicationRequest {
    enum class Type : int32_t { ReadParameter = 0, WriteParameter = 1, ExecuteCommand = 2 };

    CommunicationRequest(Type requestType, int32_t id, std::u16string requestText = {})
        : type(requestType)
        , text(std::move(requestText))
        , parameterId(id) {}

    Type type;
    /// Not used by the communication service; it is the caller's.
    std::u16string text;
    /// For a command: a `CommandIdentifier` element.
    std::u16string commandIdentifier;
    /// For a command: its request in hex. Without one it is built from the data set.
    std::optional<std::u16string> requestData;
    /// For a command: a refusal is shown in a dialog, for which the caller waits.
    bool showsRefusal = true;
    int32_t parameterId;
};
