// What the communication provider reads and writes itself, whatever the protocol.
#pragma once

#include "dtm/base/versions/SchemaVersion.h"

#include <optional>
#include <string>
#include <string_view>

// The readers never throw: they log a text that they cannot read.

/// True also for a response that cannot be read.
bool HasCommunicationError(std::u16string_view response);
/// Empty when the response has none that can be used.
std::u16string ExtractCommunicationReference(std::u16string_view response);
/// From a document of the FDTConnectResponseSchema; nothing when it cannot be read.
std::optional<SchemaVersion> ExtractParentVersion(std::u16string_view document);

std::u16string BuildAbortDocument(std::u16string_view communicationReference);
