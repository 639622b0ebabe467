// A request to the frame's channel, from its sending until its answer is collected.
#pragma once

#include <string>

enum class RequestKind { Connect, Disconnect, Transaction };

/// A request that is kept stays pending after an answer and after a time-out: it can be answered many times.
enum class Keep : bool { No, Yes };

/// It does not hold the request's document, which can contain an access code.
struct PendingRequest {
    RequestKind kind = RequestKind::Transaction;
    std::u16string invokeId;
    Keep keep = Keep::No;
    /// Empty until it is answered, and when it is aborted.
    std::u16string response = {};
    bool aborted = false;
};
