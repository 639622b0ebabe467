// The response codes with which a device may answer a HART command.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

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

/// Whether the device refused the command. After a warning it has carried the command out.
constexpr bool IsRefusal(ResponseCodeType type) { return type >= ResponseCodeType::DataEntryError; }

/// How a refusal reaches the user.
enum class RefusalNotice : uint8_t {
    Dialog,
    /// As an error message, for the first one since the connection was made.
    OnceAConnection,
    /// For what nobody has asked for.
    None,
};

struct CHARTResponseCode {
    uint8_t code;
    ResponseCodeType type;
    /// A text key.
    std::u16string_view description;
    RefusalNotice notice = RefusalNotice::Dialog;
};

/// A static table, shared by all instances and sorted by code.
using ResponseCodeList = std::span<const CHARTResponseCode>;
