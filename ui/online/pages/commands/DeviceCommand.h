// A HART command that a page has the DTM run, and how it can end.
#pragma once

#include <cstdint>
#include <string>

struct DeviceCommand {
    uint8_t number = 0;
    uint8_t transaction = 0;

    bool operator==(const DeviceCommand&) const = default;
};

struct CommandOutcome {
    enum class Kind {
        Success,
        /// Any response code but 0, warnings too. After a warning the transmitter has taken the value, and
        /// the description says so.
        Refused,
        /// No reply, a damaged one or an undefined code. The transmitter may have carried the command out.
        Unconfirmed,
    };

    bool Succeeded() const { return kind == Kind::Success; }

    Kind kind = Kind::Unconfirmed;
    uint8_t responseCode = 0;
    /// For the user and the activity log.
    std::u16string description = {};
};
