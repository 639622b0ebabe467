// The document in which a frame and a DTM tell each other that a communication failed.
#pragma once

#include <string>
#include <string_view>

/// `error` is the FDT name of the failure, as CommunicationErrorToString returns it. An empty error code or
/// descriptor is left out.
std::u16string BuildCommunicationErrorDocument(std::u16string_view error, std::u16string_view tag,
                                               std::u16string_view errorCode = {},
                                               std::u16string_view descriptor = {});

/// Throws ErrorCode::InvalidXml for a text that does not load.
bool IsCommunicationError(std::u16string_view document);
